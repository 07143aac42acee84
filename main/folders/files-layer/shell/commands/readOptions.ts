/*
 * Reads arguments with `parseArgs` in its lenient mode and checks the tokens here, so that a wrong
 * option comes back as a text in `problem` instead of an exception. Reading ends at the first
 * problem, and the values found before it are still returned.
 */
import { parseArgs, type ParseArgsOptionsConfig } from "node:util"

export interface ReadOptions<Name extends string> {
  /** True for those without a value. */
  readonly values: ReadonlyMap<Name, string | true>
  readonly operands: readonly string[]
  /** What is wrong with the options, or null. */
  readonly problem: string | null
}

/** Reads options as the GNU programs do. */
export function readOptions<Options extends ParseArgsOptionsConfig>(
  args: readonly string[],
  options: Options,
  {
    stopsAtOperand = false
  }: {
    /** Of those that run another command: its options are not ours. */
    readonly stopsAtOperand?: boolean
  } = {}
): ReadOptions<keyof Options & string> {
  const values = new Map<keyof Options & string, string | true>()
  const operands: string[] = []
  const { tokens } = parseArgs({
    args: [...args],
    options,
    strict: false,
    allowPositionals: true,
    tokens: true
  })
  for (const token of tokens) {
    if (token.kind === "option-terminator") continue
    if (token.kind === "positional") {
      if (stopsAtOperand) {
        // Cut from `args` itself, so whatever follows the operand stays as it was written, options
        // included.
        return { values, operands: args.slice(token.index), problem: null }
      }
      operands.push(token.value)
      continue
    }
    const { name, rawName, value } = token
    // Without `hasOwn`, a name like "constructor" would be found on the prototype.
    const option = Object.hasOwn(options, name) ? options[name] : undefined
    if (option === undefined) return fail(`this shell has no option '${rawName}'`)
    if (option.type === "string" && value === undefined) {
      return fail(`option '${rawName}' needs a value`)
    }
    if (option.type === "boolean" && value !== undefined) {
      return fail(`option '${rawName}' takes no value`)
    }
    // The last one wins when an option is repeated.
    values.set(name, value ?? true)
  }
  return { values, operands, problem: null }

  function fail(problem: string) {
    return { values, operands, problem }
  }
}
