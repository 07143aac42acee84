/*
 * Wraps the text of a drawing in a blob and shows it as a picture, with the width of its view box
 * where it has no size of its own.
 */
import { useMemo } from "react"
import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"
import { PictureView } from "../pictures/PictureView.tsx"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { svgIntrinsicWidthOf } from "./svgIntrinsicWidthOf.ts"

/** As a picture, a drawing runs nothing and loads nothing. */
export function SvgFilePreview({ path, text, openOutside, onOpened, onFailed }: TextPreviewProps) {
  // Kept until the text changes, as a blob made at each render would be another source for the
  // picture each time.
  const { file, width } = useMemo(() => {
    const svg = withoutByteOrderMark(text)
    return {
      file: new Blob([svg], { type: "image/svg+xml" }),
      width: svgIntrinsicWidthOf(svg) ?? undefined
    }
  }, [text])
  return (
    <PictureView
      key={text}
      path={path}
      file={file}
      width={width}
      openOutside={openOutside}
      onOpened={onOpened}
      onFailed={onFailed}
    />
  )
}
