# Prints one language's texts with the missing ones added in English, each behind the text that precedes it in the
# English files and marked as a placeholder. A placeholder whose English text is gone goes too. Run by ./check --fix.
# Plural forms (KEY.one) differ between languages and are not copied.
# The arguments are the English files, then the language's file.
function key_of(line) { return match(line, /<text key="[^"]*"/) ? substr(line, RSTART + 11, RLENGTH - 12) : "" }

FNR == 1 { ++files }
files < ARGC - 1 {
  if ((key = key_of($0)) != "" && key !~ /[.]/) {
    order[++count] = key
    english[key] = $0
  }
  next
}
/Placeholder: translate/ && !(key_of($0) in english) { next }
{
  lines[++length_] = $0
  if ((key = key_of($0)) != "") place[key] = length_
}

END {
  for (i = 1; i <= count; ++i) {
    if (order[i] in place) {
      at = place[order[i]]
      continue
    }
    if (!at) at = 1 # The first line opens the list.
    added[at] = added[at] english[order[i]] " <!-- Placeholder: translate " order[i] " -->\n"
  }
  for (i = 1; i <= length_; ++i) printf "%s\n%s", lines[i], added[i]
}
