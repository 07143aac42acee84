/*
 * Builds the tRPC client for recordings and wraps its procedures in small functions that reduce
 * the answers to what a recording needs. The retry link comes first in the chain, so every repeat
 * runs through the service links again. It repeats only calls whose context names the recording
 * policy, which most functions here pass along as options; transcribeFromSignedUrlCall doesn't,
 * and so gets a single attempt from that link. Failures are thrown to the caller, which has to set
 * its own time limit.
 */
import { createTRPCClient, type TRPCClient } from "@trpc/client"
import type { FileUploadRequest } from "#shared/service/file.ts"
import type {
  AudioClipTranscript,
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

/**
 * Without this context shouldRetryRecordingCall says no at once. With it, a 503 or an error
 * without a status is tried again, up to four attempts, while a 403 is thrown straight away.
 */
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
  // A repeat sends the same input with the same meeting id, even where the service took the first
  // attempt and only its answer got lost.
  const answer = await client.meetingNotes.startMeeting.mutate(input, options)
  const { id, userId, organizationId, workspaceId } = answer
  // All three ids or no owner at all: with userId "u1", organizationId "o1" and no workspaceId the
  // owner is null. An empty id counts as missing too.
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
  // Compares with undefined because false is a real answer: false and true give an object with
  // both values, while a single missing one makes the whole consent null, so that nobody takes
  // "not said" for "no".
  return hasRecordingTrainingConsent === undefined ||
    isRecordingTrainingSharingAllowed === undefined
    ? null
    : { hasRecordingTrainingConsent, isRecordingTrainingSharingAllowed }
}

/** Where the user has this meeting. Null when it is none of theirs. */
export async function findMeetingCall(
  client: RecordingClient,
  id: string
): Promise<Omit<NamedOwner, "userId"> | null> {
  // A null place is passed on as it is. Otherwise only the two ids are copied, so other fields of
  // the answer don't leak into the result.
  const place = await client.meetingNotes.privateContext.query({ id }, options)
  return place && { organizationId: place.organizationId, workspaceId: place.workspaceId }
}

export const renameMeetingCall = async (
  client: RecordingClient,
  input: { readonly id: string; readonly title: string }
): Promise<void> => {
  await client.meetingNotes.renameMeeting.mutate(input, options)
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
  // Taking the procedure off the client is fine, as the tRPC client is a proxy that remembers the
  // path and needs no "this".
  const { createRecordingArtifactUploadUrlsForMeeting } = client.meetingNotes
  return (await createRecordingArtifactUploadUrlsForMeeting.mutate(input, options)).uploadTargets
}

export interface AudioUploadTarget {
  /** Takes the sound by PUT, with these headers. */
  readonly uploadUrl: string
  readonly uploadHeaders: Readonly<Record<string, string>>
  /** Where the service reads it. */
  readonly readUrl: string
}

export async function uploadAudioUrlCall(
  client: RecordingClient,
  input: FileUploadRequest
): Promise<AudioUploadTarget> {
  const answer = await client.file.uploadFile.mutate(input, options)
  // Only the first address of each list is used, so this fits requests for a single file.
  const [uploadUrl] = answer.uploadURLs
  const [readUrl] = answer.readURLs ?? []
  // The read address is needed as much as the upload address. Without readURLs the list counts as
  // empty, and this throws before any sound is sent. Missing headers are no failure and become an
  // empty object.
  if (!uploadUrl || !readUrl) throw new Error("Upload response missing expected URLs")
  return { uploadUrl, readUrl, uploadHeaders: answer.uploadHeaders ?? {} }
}

/** Has the service write down what it reads at a signed address. */
export const transcribeFromSignedUrlCall = (
  client: RecordingClient,
  clip: { readonly audioUrl: string; readonly recordingId: string; readonly diarize: boolean }
): Promise<AudioClipTranscript> => client.meetingNotes.transcribeAudio.mutate(clip)
