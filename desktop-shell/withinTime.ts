/** Without a limit it waits as long as it takes. */
export async function withinTime<Value>(answer: Promise<Value>, limitMs?: number): Promise<Value> {
  if (limitMs === undefined) return answer
  let timer: NodeJS.Timeout | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`No answer within ${limitMs} ms`)), limitMs)
  })
  return Promise.race([answer, limit]).finally(() => clearTimeout(timer))
}
