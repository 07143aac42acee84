import type { RendererContext } from "../../fonts/RendererContext.ts"
import {
  isMetafile,
  resolveMetafileImageSource
} from "../../metafiles/resolveMetafileImageSource.ts"
import type { RendererPicture } from "../../model/RendererPaint.ts"

export interface DrawablePicture {
  readonly source: RendererPicture
  /** Only for what our own converter made: a stranger's SVG could run scripts in the page that shows the slide. */
  readonly inlineSvg: boolean
  readonly idNamespace: string
}

/** The form of a picture that SVG can show; undefined for a metafile without one. */
export function drawablePicture(
  picture: RendererPicture,
  context: RendererContext
): DrawablePicture | undefined {
  if (picture.imageHref !== undefined || !isMetafile(picture.mimeType)) {
    return { source: picture, inlineSvg: false, idNamespace: "" }
  }
  const { warningLogger, metafileConversions, metafileInsertionState } = context
  const source = resolveMetafileImageSource(
    picture.imageData,
    picture.mimeType,
    warningLogger,
    metafileConversions
  )
  const idNamespace = `m${metafileInsertionState.nextId}-`
  if (source) metafileInsertionState.nextId++
  return source && { source, inlineSvg: true, idNamespace }
}
