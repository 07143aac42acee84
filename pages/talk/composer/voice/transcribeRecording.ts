/*
 * Uploads the recording to a place the service assigns, then asks for the transcript by the
 * storage address of that place. The steps depend on each other, so a failure in one rejects the
 * whole call.
 */
import { apiWithoutReact } from "../../../service/query/index.ts"
import {
  uploadFileWithProgress,
  uploadPutWithRetry
} from "../../../service/storage-transfer/index.ts"

/** Has a whole recording written down: the service reads it from its own storage. */
export async function transcribeRecording(recording: Blob): Promise<string> {
  const recordingId = crypto.randomUUID()
  const file = { name: `${recordingId}.webm`, type: "audio", mimeType: "audio/webm" }
  const [place] = await apiWithoutReact.file.createUploads.mutate({
    attachments: [{ ...file, size: recording.size }]
  })
  if (!place) throw new Error("The service has given no place for a recording")
  // The place has two addresses: the upload goes to one, and the transcription request names the
  // other.
  const { uploadUrl: url, headers, storageUrl: audioUrl } = place
  await uploadPutWithRetry({
    upload: () =>
      uploadFileWithProgress({
        method: "PUT",
        url,
        headers: { ...headers, "content-type": file.mimeType },
        data: recording,
        uploadIndex: 0
      })
  })
  const { transcript } = await apiWithoutReact.meetingNotes.transcribeAudio.mutate({
    audioUrl,
    recordingId,
    diarize: false
  })
  return transcript
}
