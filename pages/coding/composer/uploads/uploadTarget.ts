import type { UploadTarget } from "#shared/service/code/attachments.ts"

/** Which session will read the files, also before there is one. */
export type CodeUploadTarget =
  | { readonly type: "existing_session"; readonly sessionId: string }
  | {
      readonly type: "new_session"
      readonly projectId: string
      readonly hostKind: string
      readonly agentName?: string | undefined
      /** The key under which the session will be made. The files wait under it. */
      readonly ensureSessionIdempotencyKey: () => string
    }

export function requestUploadTarget(target: CodeUploadTarget): UploadTarget {
  switch (target.type) {
    case "existing_session":
      return { type: target.type, sessionId: target.sessionId }
    case "new_session": {
      const { type, projectId, hostKind, agentName } = target
      return {
        type,
        projectId,
        hostKind,
        sessionIdempotencyKey: target.ensureSessionIdempotencyKey(),
        ...(agentName !== undefined && { agentName })
      }
    }
    default:
      throw new Error("Unhandled Code attachment upload target")
  }
}

/** Where the files lie. A message can bring along only what lies at its own place. */
export const uploadPlaceOf = (target: CodeUploadTarget): string =>
  target.type === "existing_session" ? target.sessionId : target.hostKind
