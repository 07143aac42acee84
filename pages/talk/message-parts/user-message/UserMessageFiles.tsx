import type { MessageFile } from "#shared/records/chat/index.ts"
import { MultiFilesPreview, useOpenWorkAttachment } from "../../files/index.ts"

/** What came with a message, above its words. */
export function UserMessageFiles({ files }: { readonly files: readonly MessageFile[] }) {
  return (
    <MultiFilesPreview
      files={files}
      onOpen={useOpenWorkAttachment()}
      layout="grid"
      className="-mx-hang mb-2"
    />
  )
}
