/**
 * One word of a shell command, in quotes or not. It runs nothing of its own, no `$(…)` and no backticks
 * (\x60): nobody may miss a command because it stands in a place that is left out.
 */
const WORD = String.raw`(?:"(?:[^"$\x60\\]|\\.|\$(?!\())*"|'[^']*'|[^\s"'$\x60\\;&|<>()]|\\.|\$(?!\())+`
const JOINER = String.raw`[^\S\n]*(?:&&|;|\n)\s*`

const LEADING_CD = new RegExp(String.raw`^\s*cd\s+${WORD}${JOINER}`)
const LEADING_DIRECTORY_VARIABLE = new RegExp(
  String.raw`^\s*(?:export\s+)?(?:PWD|CWD|DIR|ROOT|REPO|WORK_?DIR|WORKSPACE|WORKING_DIR(?:ECTORY)?|(?:PROJECT|REPO)_(?:DIR|ROOT))=${WORD}(?:${JOINER}|[^\S\n]+)`
)
const GIT_DIRECTORY_OPTION = new RegExp(String.raw`\b(git)\s+-C\s+${WORD}(?=\s|$)`, "g")

/**
 * A command without the folder that it runs in, which the session shows already. Nothing when there is
 * no shorter form.
 */
export function getCommandDisplayCommand(command: string): string | undefined {
  let shorter = command
  for (let before; before !== shorter;) {
    before = shorter
    shorter = shorter.replace(LEADING_CD, "").replace(LEADING_DIRECTORY_VARIABLE, "")
  }
  shorter = shorter.replaceAll(GIT_DIRECTORY_OPTION, "$1").trim()
  return shorter && shorter !== command.trim() ? shorter : undefined
}
