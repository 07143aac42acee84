import { TRPCClientError } from "@trpc/client"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"

/** Which document is on its way. */
interface UploadedCanva {
  readonly canvaId: string
  readonly canvaType: string
  readonly canvaVersion: number
}

const appToolCallFailures = ["rate_limited"] as const

export type OpenCanvaInAppErrorType =
  | (typeof appToolCallFailures)[number]
  | "connector_tool_call_limit"
  | "needs_auth"
  | "payload_too_large"
  | "network"
  | "unknown"

/** How far a document has come on its way into an app. */
export type OpenCanvaInAppState =
  | { readonly type: "idle" }
  | ({ readonly type: "uploading" } & UploadedCanva)
  /** Goes on after the storage service was connected, which a popover tells. */
  | ({ readonly type: "uploading_after_connection" } & UploadedCanva)
  /** A popover asks to connect the storage service. */
  | ({ readonly type: "needs_connection"; readonly integrationId: string } & UploadedCanva)
  /** A popover tells what went wrong. */
  | ({ readonly type: "failed"; readonly errorType: OpenCanvaInAppErrorType } & UploadedCanva)

/** Why a document did not get into an app. */
export function getOpenCanvaInAppErrorType(error: unknown): OpenCanvaInAppErrorType {
  if (!(error instanceof TRPCClientError)) return "unknown"
  const { appToolCallFailure, code } = (error.data ?? {}) as Readonly<Record<string, unknown>>
  const failure = appToolCallFailures.find((known) => known === appToolCallFailure)
  if (failure) return failure
  if (code === "TOO_MANY_REQUESTS") return "connector_tool_call_limit"
  if (code === "PRECONDITION_FAILED") return "needs_auth"
  const status = getErrorHttpStatus(error)
  if (status === 413) return "payload_too_large"
  return status === null && code === undefined ? "network" : "unknown"
}

/** Closes the popover. What is under way goes on. */
export function dismissOpenCanvaInAppPopover(state: OpenCanvaInAppState): OpenCanvaInAppState {
  switch (state.type) {
    case "uploading_after_connection":
      return { ...state, type: "uploading" }
    case "idle":
    case "uploading":
      return state
    default:
      return { type: "idle" }
  }
}
