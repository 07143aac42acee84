import {
  type BashTransformResult,
  type CommandNode,
  parse,
  type ScriptNode,
  type SimpleCommandNode,
  type StatementNode,
  type WordNode
} from "just-bash"
import { OPEN_COMMAND_NAME } from "./commands/createOpenCommand.ts"
import { quoteWord } from "./commands/quoteWord.ts"
import { letterReads } from "./rewriteReads.ts"

type WordPart = WordNode["parts"][number]
type BraceExpansion = Extract<WordPart, { readonly type: "BraceExpansion" }>
type BraceItem = BraceExpansion["items"][number]
type ForNode = Extract<CommandNode, { readonly type: "For" }>

/**
 * Says differently what the emulator gets wrong:
 * - It drops the slash at the end of a pattern, so files, too, would go with `rm -rf *\/`. Such a command
 *   becomes a group that first finds the folders.
 * - It goes on after `exec rm a`.
 * - `for name; do` takes its words apart at their blanks, and would remove "a" and "b" for "a b".
 * - It ends the line when a file can't be opened for the output of a command. Such a command becomes one
 *   that runs only if it can.
 * - It counts to 10,000 in "{1..20000}", and says nothing of the rest. Such a range becomes several.
 * - What it reads into a variable are bytes. They become letters at once.
 * - Its loops never let go of the process. They begin each round with a look at the disk, where ours pauses.
 */
export const rewriteScript = {
  name: "rewrite-script",
  transform({ ast }: Pick<BashTransformResult, "ast">): { readonly ast: ScriptNode } {
    let count = 0
    // Commands stand within each other, and each needs its own.
    return { ast: rewrite(ast, (purpose) => `__${purpose}_${++count}`) }
  }
}

type NameVariable = (purpose: string) => string

/** Commands stand in lists, functions and substitutions: everywhere below a script. */
function rewrite<Node>(node: Node, nameVariable: NameVariable): Node {
  if (Array.isArray(node)) return node.map((item) => rewrite(item, nameVariable)) as Node
  if (typeof node !== "object" || node === null) return node
  const copy = Object.fromEntries(
    Object.entries(node).map(([key, value]) => [key, rewrite(value, nameVariable)])
  )
  if (isBraceExpansion(copy)) return { ...copy, items: copy.items.flatMap(splitRange) } as Node
  return (
    isCommand(copy) ? openTargetsFirst(rewriteCommand(copy, nameVariable), nameVariable) : copy
  ) as Node
}

function isBraceExpansion(node: object): node is BraceExpansion {
  return "type" in node && node.type === "BraceExpansion"
}

const MAX_RANGE_LENGTH = 10_000
/** The emulator says that it can't give so many results. */
const MAX_RANGES = 11

function splitRange(item: BraceItem): readonly BraceItem[] {
  if (item.type !== "Range" || typeof item.start !== "number" || typeof item.end !== "number") {
    return [item]
  }
  const { start, end } = item
  const step = (end < start ? -1 : 1) * Math.abs(item.step || 1)
  const count = Math.floor((end - start) / step) + 1
  const rangeCount = Math.min(Math.ceil(count / MAX_RANGE_LENGTH), MAX_RANGES)
  return Array.from({ length: rangeCount }, (_, index) => {
    const first = index * MAX_RANGE_LENGTH
    const last = Math.min(first + MAX_RANGE_LENGTH, count) - 1
    return { ...item, start: start + first * step, end: start + last * step }
  })
}

/** A function's body has to stay a command of its own kind. */
function isCommand(node: object): node is Exclude<CommandNode, { readonly type: "FunctionDef" }> {
  return "redirections" in node && "type" in node && node.type !== "FunctionDef"
}

function rewriteCommand(command: CommandNode, nameVariable: NameVariable): CommandNode {
  switch (command.type) {
    case "SimpleCommand":
      return readLetters(command, nameVariable) ?? endAfterExec(command, nameVariable)
    case "For":
      return findFoldersFirst(
        {
          ...command,
          words: command.words ?? [quoteVariable("@")],
          body: withPause(command.body)
        },
        nameVariable
      )
    case "CStyleFor":
    case "While":
    case "Until":
      return { ...command, body: withPause(command.body) }
    default:
      return command
  }
}

function readLetters(command: SimpleCommandNode, nameVariable: NameVariable): CommandNode | null {
  const letters = letterReads(command)
  if (letters === null) return null
  const status = nameVariable("status")
  const [read, end] = parse(`true && ${status}=0 || ${status}=1; [[ \$${status} == 0 ]]`).statements
  let isFirst = true
  const reading = replaceCommands([read!], (node) => {
    if (!isFirst) return node
    isFirst = false
    return openTargetsFirst(command, nameVariable)
  })
  return { type: "Group", body: [...reading, ...letters, end!], redirections: [] }
}

function withPause(body: readonly StatementNode[]): StatementNode[] {
  return [...parse("[[ -e / ]]").statements, ...body]
}

function openTargetsFirst(command: CommandNode, nameVariable: NameVariable): CommandNode {
  const names: string[] = []
  const assignments: StatementNode[] = []
  const redirections = command.redirections.map((redirection) => {
    const { operator, target } = redirection
    if (!/^(?:&>>?|>[>|]?)$/.test(operator) || target.type === "HereDoc" || isDevice(target)) {
      return redirection
    }
    const name = nameVariable("target")
    names.push(name)
    assignments.push(...assign(name, target))
    return { ...redirection, target: quoteVariable(name) }
  })
  if (names.length === 0) return command
  const condition = names.map((name) => `${OPEN_COMMAND_NAME} "\${${name}[@]}"`).join(" && ")
  const statements = parse(`if ${condition}; then :; else false; fi`).statements
  const guarded = replaceCommands(statements, (node) =>
    node.type === "If"
      ? {
          ...node,
          clauses: node.clauses.map((clause) => ({
            ...clause,
            body: [toStatement({ ...command, redirections })]
          }))
        }
      : node
  )
  return { type: "Group", body: [...assignments, ...guarded], redirections: [] }
}

function isDevice({ parts }: WordNode): boolean {
  const [first] = parts
  return first?.type === "Literal" && first.value.startsWith("/dev/")
}

/** As a list: a pattern or a variable may turn out to be several words. */
function assign(name: string, value: WordNode): readonly StatementNode[] {
  return replaceCommands(parse(`${name}=(x)`).statements, (node) =>
    node.type === "SimpleCommand"
      ? {
          ...node,
          assignments: node.assignments.map((assignment) => ({ ...assignment, array: [value] }))
        }
      : node
  )
}

function replaceCommands(
  statements: readonly StatementNode[],
  replace: (command: CommandNode) => CommandNode
): readonly StatementNode[] {
  return statements.map((statement) => ({
    ...statement,
    pipelines: statement.pipelines.map((pipeline) => ({
      ...pipeline,
      commands: pipeline.commands.map(replace)
    }))
  }))
}

function endAfterExec(command: SimpleCommandNode, nameVariable: NameVariable): CommandNode {
  const [name] = command.name?.parts ?? []
  const isExec = name?.type === "Literal" && name.value === "exec" && command.args.length > 0
  const found = findFoldersFirst(command, nameVariable)
  return isExec
    ? { type: "Group", body: [toStatement(found), ...parse("exit").statements], redirections: [] }
    : found
}

function findFoldersFirst(
  command: SimpleCommandNode | ForNode,
  nameVariable: NameVariable
): CommandNode {
  const searches: StatementNode[] = []
  const replace = (words: readonly WordNode[]) =>
    words.map((word) => {
      const pattern = toFolderPattern(word)
      if (pattern === null) return word
      const { search, result } = createSearch(pattern, nameVariable("folders"))
      searches.push(...search)
      return result
    })
  const replaced: CommandNode =
    command.type === "For"
      ? { ...command, words: command.words && replace(command.words) }
      : {
          ...command,
          args: replace(command.args),
          assignments: command.assignments.map((assignment) => ({
            ...assignment,
            array: assignment.array && replace(assignment.array)
          }))
        }
  if (searches.length === 0) return command
  return { type: "Group", body: [...searches, toStatement(replaced)], redirections: [] }
}

function toStatement(command: CommandNode): StatementNode {
  return {
    type: "Statement",
    pipelines: [{ type: "Pipeline", commands: [command], negated: false }],
    operators: [],
    background: false
  }
}

/** The pattern without its slash; null for other words. */
function toFolderPattern(word: WordNode): WordNode | null {
  const last = word.parts.at(-1)
  if (last === undefined || !word.parts.some(({ type }) => type === "Glob")) return null
  const shorter = withoutSlashes(last)
  return shorter === null ? null : { ...word, parts: [...word.parts.slice(0, -1), shorter] }
}

function withoutSlashes(part: WordPart): WordPart | null {
  if (part.type === "DoubleQuoted") {
    const last = part.parts.at(-1)
    const shorter = last === undefined ? null : withoutSlashes(last)
    return shorter === null ? null : { ...part, parts: [...part.parts.slice(0, -1), shorter] }
  }
  if (part.type !== "Literal" && part.type !== "SingleQuoted") return null
  return part.value.endsWith("/") ? { ...part, value: part.value.replace(/\/+$/, "") } : null
}

/** As it was written, but for what it takes from elsewhere. */
function readText(parts: readonly WordPart[]): string {
  return parts
    .map((part) => {
      if (part.type === "Glob") return part.pattern
      if (part.type === "DoubleQuoted") return readText(part.parts)
      return "value" in part ? part.value : ""
    })
    .join("")
}

function createSearch(pattern: WordNode, name: string) {
  // Without a folder a pattern stands for itself, unless the line has asked for nothing then.
  const { statements } = parse(`
    ${name}=()
    for __folder in PATTERN; do
      if [ -d "$__folder" ]; then ${name}+=("$__folder/"); fi
    done
    if [ "\${#${name}[@]}" = 0 ]; then shopt -q nullglob || ${name}=(${quoteWord(`${readText(pattern.parts)}/`)}); fi
  `)
  const search = replaceCommands(statements, (node) =>
    node.type === "For" ? { ...node, words: [pattern] } : node
  )
  return { search, result: quoteVariable(`${name}[@]`) }
}

/** One word, whatever the variable holds; or one for each of a list. */
function quoteVariable(parameter: string): WordNode {
  return {
    type: "Word",
    parts: [
      { type: "DoubleQuoted", parts: [{ type: "ParameterExpansion", parameter, operation: null }] }
    ]
  }
}
