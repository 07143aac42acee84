/** What starts this app once more; its own arguments come after. */
export function ownCommand(): [program: string, ...args: string[]] {
  return [process.execPath, ...process.execArgv, process.argv[1] ?? ""]
}
