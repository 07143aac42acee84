/** Whether the work has settled in time, well or badly. What comes of it later is nobody's any more. */
export function waitAtMost(ms: number, work: Promise<unknown>): Promise<boolean> {
  return new Promise((resolve) => {
    const limit = setTimeout(() => resolve(false), ms)
    const settle = (): void => {
      clearTimeout(limit)
      resolve(true)
    }
    work.then(settle, settle)
  })
}
