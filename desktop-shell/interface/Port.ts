import type { Events } from "./Events.ts"

/**
 * One end of a private channel. In a page the other end is a real MessagePort. What is posted
 * before `start` waits; the end of a page closes all its ports, and each is told once. What a page
 * posts and the shell cannot carry, such as a file or a text of 100 MB, comes back to the page as an
 * `UndeliveredMessage` (in-page/messages.ts).
 */
export interface Port extends Events<{ message: [{ readonly data: unknown }]; close: [] }> {
  postMessage(data: unknown): void
  start(): void
  close(): void
}
