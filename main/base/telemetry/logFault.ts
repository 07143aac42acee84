import { getLogger } from "./logger.ts"

const logger = getLogger("listeners")

/** Logs what somebody has thrown who was told of a change. */
export const logFault = (error: unknown): void =>
  logger.error("Somebody who was told of a change failed", { error })
