import { countCopies } from "#shared/records/generated-ui/statementCounts.ts"

/** What a program may grow to. A page draws that many parts at once. */
export const MAX_PROGRAM_PARTS = 20_000

const tokens =
  /"(?:[^"\\\n]|\\.)*"?|'(?:[^'\\\n]|\\.)*'?|(?:#|\/\/).*|@Each\b|[$A-Z_a-z][\w$]*|==|[()[\]{}=,\n]/g

interface Statement {
  parts: number
  readonly references: string[]
}

/**
 * How many parts a program has once everything that it refers to is written out. A few lines can grow
 * without end: each uses the one below it twice, or repeats it for every item of a list.
 */
export function countProgramParts(program: string): number {
  const found = program.match(tokens) ?? []
  const mostItems = countMostItems(found)
  const statements = new Map<string, Statement>()
  let current: Statement | undefined
  let first: string | undefined
  let isNewLine = true
  /** For each open bracket how often its content is repeated. */
  const repeats: number[] = []
  for (const [index, token] of found.entries()) {
    const times = repeats.at(-1) ?? 1
    if (token === "\n") {
      if (repeats.length === 0) isNewLine = true
      continue
    }
    if (isNewLine && found[index + 1] === "=" && /^[$\w]/.test(token)) {
      current = { parts: 1, references: [] }
      statements.set(token, current)
      first ??= token
      isNewLine = false
      continue
    }
    isNewLine = false
    if ("([{".includes(token))
      repeats.push(found[index - 1] === "@Each" ? times * mostItems : times)
    else if (")]}".includes(token)) repeats.pop()
    else if (current && /^[$\w"']/.test(token)) {
      current.parts += times
      if (current.parts > MAX_PROGRAM_PARTS) return current.parts
      if (/^[$A-Z_a-z]/.test(token)) {
        for (let copy = 0; copy < times; copy++) current.references.push(token)
      }
    }
  }
  const references = new Map(
    Array.from(statements, ([id, { references: named }]) => [
      id,
      named.filter((name) => statements.has(name))
    ])
  )
  const top = statements.has("root") ? "root" : first
  if (top === undefined) return 0
  const copies = countCopies(references, top)
  let sum = 0
  for (const [id, { parts }] of statements) sum += parts * (copies.get(id) ?? 0)
  return sum
}

/** The length of the longest list. */
function countMostItems(found: readonly string[]): number {
  const open: number[] = []
  let most = 1
  for (const token of found) {
    if ("([{".includes(token)) open.push(1)
    else if (")]}".includes(token)) most = Math.max(most, open.pop() ?? 1)
    else if (token === "," && open.length > 0) open[open.length - 1]! += 1
  }
  return most
}
