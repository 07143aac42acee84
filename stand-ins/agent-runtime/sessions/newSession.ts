/*
 * Builds a stored session from defaults, with the caller's values laid over them; writing it to
 * the store is left to the caller.
 */
import { randomUUID } from "node:crypto"
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { SessionDetails, StoredSession } from "../store/SessionStore.ts"

/**
 * Spreading copies only the top level, so new sessions share these arrays and the queue object:
 * replace them, don't change them in place.
 */
const emptyDetails: SessionDetails = {
  workspaceRoots: [],
  accessRoots: [],
  isTrusted: false,
  approvalPolicy: "ask",
  grants: [],
  inputs: [],
  turnQueue: { paused: false, items: [] },
  activeCallbacks: [],
  backgroundProcesses: [],
  usedTokens: 0
}

export function newSession(
  record: Partial<AppServerSession>,
  details: Partial<SessionDetails>,
  parent: string | null = null
): StoredSession {
  const id = randomUUID()
  // Read once, so that all three times are equal.
  const now = Date.now()
  return {
    conversation: id,
    record: {
      id,
      formerIds: [],
      status: { type: "idle" },
      createdAt: now,
      updatedAt: now,
      bumpedAt: now,
      isUnseen: false,
      awaitingAnswer: false,
      loops: [],
      retriedTurnIds: [],
      ...record
    },
    details: { ...emptyDetails, ...details },
    parent,
    owesReply: false,
    eventId: 0,
    nextEventId: 1
  }
}
