import { AppServerCodeInputError } from "../../../agent-runtime/index.ts"

/** A message names a file that can't go with it. */
export class AppServerAttachmentError extends AppServerCodeInputError {
  readonly code: "unsupported" | "unresolved"

  constructor(code: AppServerAttachmentError["code"], message: string) {
    super(message)
    this.name = "AppServerAttachmentError"
    this.code = code
  }
}

/** The store itself has failed. */
export class AppServerAttachmentResolverError extends Error {
  override readonly name = "AppServerAttachmentResolverError"
}
