import { useMemo } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"
import { sandboxedHtmlDocument } from "../../../base/framed-pages/index.ts"
import type { TextPreviewProps } from "../PreviewProps.ts"

/** A page as it looks, on paper of its own: nothing in it runs. */
export function HtmlFilePreview({ path, text, onOpened }: TextPreviewProps) {
  const page = useMemo(() => sandboxedHtmlDocument(withoutByteOrderMark(text)), [text])
  return (
    <iframe
      sandbox=""
      srcDoc={page}
      title={nameOfPath(path)}
      onLoad={() => onOpened?.()}
      // Dark letters are the usual ones of a page: in the dark they would be lost.
      data-theme="light"
      className="block size-full border-0 bg-default"
    />
  )
}
