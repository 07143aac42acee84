import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import type { TableLimits } from "./outcome/PreviewOutcome.ts"

/** What every preview gets from the pane that shows it. */
export interface PreviewProps {
  readonly path: string
  /** Opens the file in another program, where it lies on this machine. */
  readonly openOutside?: (() => void) | undefined
  /** The file is shown. Tables tell what they left out. */
  readonly onOpened?: ((limits?: TableLimits) => void) | undefined
  /** The preview has said that the file can't be shown. */
  readonly onFailed?: (() => void) | undefined
}

/** Shows the bytes of a file. Another digest is another content. */
export interface BytesPreviewProps extends PreviewProps {
  readonly base64: string
  readonly digest: string
  readonly mimeType: string
}

/** Shows what the text of a file means. */
export interface TextPreviewProps extends PreviewProps {
  readonly text: string
  readonly initialScroll?: ScrollPosition | undefined
  readonly onScrollChange?: ((position: ScrollPosition) => void) | undefined
}
