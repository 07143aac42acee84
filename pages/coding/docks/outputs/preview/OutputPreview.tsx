import { Activity, Suspense, useMemo } from "react"
import { codeSessionScope, filesModule, type FileContent } from "#shared/desktop/modules/index.ts"
import { SivoLoaderCentered } from "../../../../base/design-system/index.ts"
import { useSuspenseSubscription } from "../../../../base/rpc/index.ts"
import { moduleRuntimes } from "../../../../panels/dock/index.ts"
import { FilePreview, isShownAsText } from "./FilePreview.tsx"

export interface OutputPreviewProps {
  readonly sessionId: string
  readonly url: URL
  readonly isVisible: boolean
}

/** A file that a session has made outside of its folder. It follows what becomes of the file. */
export function OutputPreview({ sessionId, url, isVisible }: OutputPreviewProps) {
  // Kept outside of what waits for it: another question would begin to wait anew.
  const file = useMemo(() => ({ url, as: isShownAsText(url) ? "text" : "bytes" }) as const, [url])
  return (
    <Activity mode={isVisible ? "visible" : "hidden"}>
      <Suspense fallback={<SivoLoaderCentered />}>
        <FollowedFile sessionId={sessionId} file={file} />
      </Suspense>
    </Activity>
  )
}

interface FollowedFileProps {
  readonly sessionId: string
  readonly file: { readonly url: URL; readonly as: "text" | "bytes" }
}

function FollowedFile({ sessionId, file }: FollowedFileProps) {
  const runtime = moduleRuntimes.get(filesModule, codeSessionScope(sessionId))
  const content: FileContent = useSuspenseSubscription(runtime, "LinkedFile", file)
  return <FilePreview url={file.url} content={content} />
}
