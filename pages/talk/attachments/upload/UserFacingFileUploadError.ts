/** Its message is in the user's language and is shown as it is. */
export class UserFacingFileUploadError extends Error {
  override readonly name = "UserFacingFileUploadError"
}
