# Reports each #include that breaks the layering, and exits with 1 if there is one. Run by ./check.
# The variable `layers` lists the top folders, lowest first; the arguments are paths from the repository's root.
BEGIN {
  count = split(layers, names, " ")
  for (i = 1; i <= count; ++i) rank[names[i]] = i
  ground = "^game/(enums|util|rules|text|save|base)/"
}

function report(reason) {
  printf "%s:%d: includes %s: %s\n", FILENAME, FNR, header, reason
  failed = 1
}

/^[ \t]*#[ \t]*include[ \t]*["<]/ {
  split($0, pieces, /["<>]/)
  header = pieces[2]
  split(FILENAME, from, "/")
  split(header, to, "/")
  if (header ~ /(^|\/)\.\.?\//)
    report("name a header by its path from the repository's root")
  else if ((to[1] in rank) && rank[to[1]] > rank[from[1]])
    report(from[1] "/ may not use the later layer " to[1] "/")
  else if (FILENAME ~ ground && to[1] == "game" && header !~ ground)
    report("the ground folders of game/ may not use a feature")
}

END { exit failed }
