/** Texts beside each other take turns in a few looks. */
const REMEMBERED = 8

/** For what neighbours have in common. */
export function rememberLatest<Input, Output>(
  compute: (input: Input) => Output
): (input: Input) => Output {
  const latest: { readonly input: Input; readonly output: Output }[] = []
  let next = 0
  return (input) => {
    for (const known of latest) if (known.input === input) return known.output
    const output = compute(input)
    latest[next] = { input, output }
    next = (next + 1) % REMEMBERED
    return output
  }
}
