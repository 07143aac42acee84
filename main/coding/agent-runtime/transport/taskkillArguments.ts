/** Ends processes of Windows with all that they have started. */
export const taskkillArguments = (pids: readonly number[], isForced: boolean): string[] => [
  ...pids.flatMap((pid) => ["/PID", String(pid)]),
  "/T",
  ...(isForced ? ["/F"] : [])
]
