import { createTRPCClient, type TRPCClient } from "@trpc/client"
import type {
  MeetingFinish,
  MeetingFinishAnswer,
  MeetingStart,
  RecordingArtifactUploads,
  RecordingArtifactUploadTarget
} from "#shared/service/meetingNotes.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { serviceLinks, type TrpcClientOptions } from "../../../service/account/index.ts"
import {
  createRecordingRetryLink,
  RECORDING_CALL_CONTEXT,
  type GetSessionVersion
} from "./recordingRetries.ts"

export type RecordingClient = TRPCClient<ServiceRouter>

/** Asks the service for whoever is signed in, and tries again where a recording depends on it. */
export const createRecordingProcedureClient = (
  options: TrpcClientOptions,
  getSessionVersion: GetSessionVersion
): RecordingClient =>
  createTRPCClient<ServiceRouter>({
    links: [createRecordingRetryLink(getSessionVersion), ...serviceLinks<ServiceRouter>(options)]
  })

const options = { context: RECORDING_CALL_CONTEXT }

export interface NamedOwner {
  readonly userId: string
  readonly organizationId: string
  readonly workspaceId: string
}

export interface StartedMeeting {
  readonly meetingId: string
  /** Null where the service names nobody. */
  readonly owner: NamedOwner | null
}

export async function startMeetingCall(
  client: RecordingClient,
  input: MeetingStart
): Promise<StartedMeeting> {
  const answer = await client.meetingNotes.startMeeting.mutate(input, options)
  const { id, userId, organizationId, workspaceId } = answer
  const owner =
    userId && organizationId && workspaceId ? { userId, organizationId, workspaceId } : null
  return { meetingId: id, owner }
}

/** Whether the sound of a meeting helps to make the service better. */
export interface RecordingTrainingConsent {
  readonly hasRecordingTrainingConsent: boolean
  readonly isRecordingTrainingSharingAllowed: boolean
}

export async function finishMeetingCall(
  client: RecordingClient,
  input: MeetingFinish
): Promise<{ readonly recordingTrainingConsent: RecordingTrainingConsent | null }> {
  const answer = await client.meetingNotes.finishMeeting.mutate(input, options)
  return { recordingTrainingConsent: readConsent(answer) }
}

function readConsent({
  hasRecordingTrainingConsent,
  isRecordingTrainingSharingAllowed
}: MeetingFinishAnswer): RecordingTrainingConsent | null {
  return hasRecordingTrainingConsent === undefined ||
    isRecordingTrainingSharingAllowed === undefined
    ? null
    : { hasRecordingTrainingConsent, isRecordingTrainingSharingAllowed }
}

export const setMeetingRecordingConsentCall = (
  client: RecordingClient,
  input: { readonly meetingId: string; readonly hasConsent: boolean }
): Promise<{ readonly hasRecordingTrainingConsent: boolean }> =>
  client.meetingNotes.setMeetingRecordingConsent.mutate(input, options)

export async function authorizeRecordingArtifactUploadUrlsCall(
  client: RecordingClient,
  input: RecordingArtifactUploads
): Promise<readonly RecordingArtifactUploadTarget[]> {
  const { createRecordingArtifactUploadUrlsForMeeting } = client.meetingNotes
  return (await createRecordingArtifactUploadUrlsForMeeting.mutate(input, options)).uploadTargets
}
