/** There is none, or nobody may listen to it. */
export class MicrophoneUnavailable extends Error {
  override readonly name = "MicrophoneUnavailable"
}
