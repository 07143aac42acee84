/** The failures that one frame can tell another. Nothing else of an error crosses. */
const runErrorNames = [
  "AbortError",
  "InvalidStateError",
  "NotAllowedError",
  "OperationError",
  "SecurityError"
] as const
export type RunErrorName = (typeof runErrorNames)[number]

const messages: Readonly<Record<RunErrorName, string>> = {
  AbortError: "The request was aborted.",
  InvalidStateError: "The document is not active.",
  NotAllowedError: 'Access to the feature "tools" is disallowed by permissions policy.',
  OperationError: "The other frame could not answer.",
  SecurityError: "The other frame refused the request."
}

/** Taken in time: code of a frame that has gone no longer finds it. */
const PageError = DOMException

export const runError = (name: RunErrorName): DOMException => new PageError(messages[name], name)

export const isRunError = (error: unknown): boolean =>
  error instanceof PageError && isRunErrorName(error.name)

export const toRunErrorName = (name: unknown): RunErrorName =>
  isRunErrorName(name) ? name : "OperationError"

const isRunErrorName = (name: unknown): name is RunErrorName =>
  (runErrorNames as readonly unknown[]).includes(name)
