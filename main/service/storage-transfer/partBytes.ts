/** Small enough that a page never stands still over one part. */
export const partBytes = 256 * 1024
