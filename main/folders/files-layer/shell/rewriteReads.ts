import { parse, type SimpleCommandNode, type StatementNode, type WordNode } from "just-bash"
import { LETTERS_COMMAND_NAME } from "./commands/createLettersCommand.ts"

const ARRAY_COMMANDS: ReadonlySet<string> = new Set(["mapfile", "readarray"])
/** Those of `read` and of `mapfile` that take a word. `-a` names a list. */
const OPTIONS_WITH_VALUE = { read: "adinNptu", mapfile: "cCdnOsu" }
const NAME = /^[A-Za-z_]\w*$/

interface Variables {
  readonly texts: readonly string[]
  readonly lists: readonly string[]
}

/**
 * The emulator's `read` and `mapfile` put bytes into variables, and "ä.txt" is no file by its bytes. Gives the
 * lines that make letters of them; null for other commands.
 */
export function letterReads(command: SimpleCommandNode): readonly StatementNode[] | null {
  const name = command.name && readLiteral(command.name)
  if (name !== "read" && !ARRAY_COMMANDS.has(name ?? "")) return null
  const { texts, lists } = findVariables(name === "read" ? "read" : "mapfile", command.args)
  const lines = [...texts.map(letterText), ...lists.map(letterList)]
  return lines.length === 0 ? null : parse(lines.join("\n")).statements
}

function findVariables(command: keyof typeof OPTIONS_WITH_VALUE, args: readonly WordNode[]) {
  const words = args.map(readLiteral)
  const withValue = OPTIONS_WITH_VALUE[command]
  const lists: string[] = []
  let index = 0
  for (; words[index]?.startsWith("-") && words[index] !== "--"; index++) {
    const letters = words[index]!.slice(1)
    const at = Array.from(letters).findIndex((letter) => withValue.includes(letter))
    if (at === -1) continue
    const value = letters.slice(at + 1) || words[++index]
    if (letters[at] === "a" && value) lists.push(value)
  }
  if (words[index] === "--") index++
  const names = words.slice(index).filter((word) => word !== null)
  const isNamed = words.length > index || lists.length > 0
  const found: Variables =
    command === "read"
      ? { texts: isNamed ? names : ["REPLY"], lists }
      : { texts: [], lists: isNamed ? names : ["MAPFILE"] }
  return { texts: found.texts.filter(isName), lists: found.lists.filter(isName) }
}

const isName = (name: string): boolean => NAME.test(name)

/** Most lines are plain. The slash keeps what a substitution would cut off at the end. */
const letterText = (variable: string): string =>
  `if [[ "\${${variable}}" == *[^\\ -~]* ]]; then ${variable}=$(${LETTERS_COMMAND_NAME} "\${${variable}}"); ${variable}="\${${variable}%/}"; fi`

/** In one go: each substitution takes a copy of all lists. */
const letterList = (list: string): string =>
  `if [[ "\${${list}[*]}" == *[^\\ -~]* ]]; then eval "${list}=($(${LETTERS_COMMAND_NAME} -a "\${!${list}[@]}" "\${${list}[@]}"))"; fi`

/** Null for a word that is known only when the line runs. */
function readLiteral({ parts }: WordNode): string | null {
  const texts = parts.map((part) =>
    part.type === "Literal" || part.type === "SingleQuoted"
      ? part.value
      : part.type === "DoubleQuoted"
        ? readLiteral({ type: "Word", parts: part.parts })
        : null
  )
  return texts.includes(null) ? null : texts.join("")
}
