/** For what neighbours have in common: texts that follow each other mostly look alike. */
export function rememberLast<Input, Output>(
  compute: (input: Input) => Output
): (input: Input) => Output {
  let last: { readonly input: Input; readonly output: Output } | undefined
  return (input) => {
    if (!last || last.input !== input) last = { input, output: compute(input) }
    return last.output
  }
}
