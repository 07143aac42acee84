const MB = 1_000_000

/** What one call of the shell may use, so that no command line can hold or fill the process. */
export const FOLDER_SHELL_LIMITS = {
  maxCommandOutputBytes: 64 * MB,
  maxStringBytes: 64 * MB,
  maxHeredocBytes: 16 * MB,
  maxArchiveBytes: 256 * MB,
  /** What the assistant gets to read: more would only push the task out of its mind. */
  maxReturnedOutputBytes: 400_000,
  maxFileReadBytes: 64 * MB,
  /** Of files outside the user's folders, which lie in memory. */
  maxHomeBytes: 512 * MB,
  maxCommands: 300_000,
  /** Also of lines that `awk` reads: more than a file has that can be read. What holds the process ends sooner. */
  maxAwkRounds: 50_000_000,
  /** Of a command that `xargs` or `find` puts together: as long as a real one's. */
  maxLineLength: 131_072
} as const
