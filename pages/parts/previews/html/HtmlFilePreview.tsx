import { useMemo } from "react"
import { nameOf } from "../kit/nameOf.ts"
import { withoutByteOrderMark } from "../kit/withoutByteOrderMark.ts"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { sandboxedHtmlDocument } from "./sandboxedHtmlDocument.ts"

/** A page as it looks, on paper of its own: nothing in it runs. */
export function HtmlFilePreview({ path, text, onOpened }: TextPreviewProps) {
  const page = useMemo(() => sandboxedHtmlDocument(withoutByteOrderMark(text)), [text])
  return (
    <iframe
      sandbox=""
      srcDoc={page}
      title={nameOf(path)}
      onLoad={() => onOpened?.()}
      className="block size-full border-0 bg-white scheme-light"
    />
  )
}
