import { AppServerResponseError } from "../../agent-runtime/index.ts"

/** The runtime's word for what went wrong, for a line in the log. "error" for any other failure. */
export const appServerErrorCode = (error: unknown): string =>
  error instanceof AppServerResponseError ? error.code : "error"

export const isAppServerNotFound = (error: unknown): boolean =>
  appServerErrorCode(error) === "not_found"
