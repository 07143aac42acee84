/*
 * Builds what a page is told about a failure from its cause: a message where one is fit for
 * people, and a record of details. The details are merged from three places, the general refusal,
 * the runtime's response and the reason derived from the error's class. Sources that don't apply
 * give nothing to the merge.
 */
import type { CodeRefusalReason } from "#shared/service/code/routes/codeRefusals.ts"
import { describeRefusal } from "#shared/service/procedures.ts"
import {
  AppServerResponseError,
  AppServerUnknownCallbackError,
  TurnRunningError
} from "../../agent-runtime/index.ts"
import { AttachmentPolicyError } from "../attachments/uploadNames.ts"
import { AppServerConfigWriteError } from "../local/creation/SessionSettings.ts"
import { AppServerArtifactActionRefusedError } from "../local/sessions/resultRoutes.ts"
import {
  appServerFailureCodes,
  appServerSummaryRefusalMessage,
  appServerValidationMessage,
  missingProviderKey
} from "./failureDetails.ts"
import { isCursorGone } from "./toProcedureError.ts"

type Details = Readonly<Record<string, unknown>>

/** What pages read of a failure besides its code. The message, if there is one, is meant for people. */
export function describeFailure(cause: unknown): {
  readonly message?: string
  readonly data: Details
} {
  const message = appServerValidationMessage(cause) ?? appServerSummaryRefusalMessage(cause)
  // Later spreads win, so a reason from `reasonOf` replaces one that the runtime sent. An
  // "unauthorized" with provider "p" and env_key "P_KEY" yields provider "p", envKey "P_KEY" and
  // the reason "provider_key_missing".
  return {
    ...(message !== null && { message }),
    data: {
      ...describeRefusal(cause),
      ...(cause instanceof AppServerResponseError && describeResponse(cause)),
      ...reasonOf(cause)
    }
  }
}

/** The runtime tells its reasons in the words that pages read, with what belongs to them. */
function describeResponse(error: AppServerResponseError): Details {
  // The issues go out under the name `inputIssues`, and the count is dropped.
  const { issues, errorCount: _, ...data } = error.data
  // The runtime's remaining fields are passed on only if it gave a reason as a string; the codes
  // are added either way.
  return {
    ...(typeof data["reason"] === "string" && data),
    ...appServerFailureCodes(error),
    ...missingProviderKey(error),
    ...(Array.isArray(issues) && { inputIssues: issues })
  }
}

/**
 * The first match decides, and null, for a cause without a reason of its own, spreads to nothing.
 */
function reasonOf(cause: unknown): ({ readonly reason: CodeRefusalReason } & Details) | null {
  if (isCursorGone(cause)) return { reason: "cursor_gone" }
  if (missingProviderKey(cause)) return { reason: "provider_key_missing" }
  if (cause instanceof AppServerUnknownCallbackError) return { reason: "unknown_callback" }
  if (cause instanceof TurnRunningError) return { reason: "turn_running" }
  if (cause instanceof AppServerArtifactActionRefusedError) {
    return { reason: "artifact_action_refused" }
  }
  if (cause instanceof AppServerConfigWriteError) {
    const configChangeReason = cause.code === "conflict" ? "agent_busy" : "not_saved"
    return { reason: "config_change_refused", configChangeReason }
  }
  if (!(cause instanceof AttachmentPolicyError)) return null
  const { rejection, fileName } = cause
  return { reason: "file_upload_rejected", rejection, fileName }
}
