import { PageStore } from "../../../service/account-change/index.ts"
import { isSessionBeingMade } from "./createSession.ts"

/** By the key of a session that has begun on this page, the draft that it came from. */
const origins = new Map<string, string>()
/** Counts the sessions that were not made. */
const failedStarts = new PageStore(0)

export const noteBeginning = (idempotencyKey: string, draftName: string): void =>
  void origins.set(idempotencyKey, draftName)

export const noteFailedStart = (): void => failedStarts.set(failedStarts.get() + 1)

export const onFailedStart = failedStarts.subscribe

/** Whether what was written in a session goes into this draft. After a restart, any of them takes it. */
export const isLeftFor = (idempotencyKey: string, draftName: string): boolean =>
  !isSessionBeingMade(idempotencyKey) && (origins.get(idempotencyKey) ?? draftName) === draftName
