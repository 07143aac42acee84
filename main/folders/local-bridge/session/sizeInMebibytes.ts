const MEBIBYTE = 1024 * 1024

/** Rounded up, so that what is over a limit never reads as if it were within. */
export const sizeInMebibytes = (bytes: number): string =>
  `${Math.ceil((bytes / MEBIBYTE) * 10) / 10} MiB`
