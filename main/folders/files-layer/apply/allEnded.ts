/**
 * As `Promise.all`, but when it fails nothing is under way any more: whoever takes the work back has to be
 * alone with it.
 */
export async function allEnded<Value>(work: readonly Promise<Value>[]): Promise<readonly Value[]> {
  await Promise.allSettled(work)
  return Promise.all(work)
}
