import type { ComponentType } from "react"
import { HtmlFilePreview } from "./html/HtmlFilePreview.tsx"
import { MarkdownFilePreview } from "./markdown/MarkdownFilePreview.tsx"
import { MediaFilePreview } from "./media/MediaFilePreview.tsx"
import { PdfFilePreview } from "./pdf/PdfFilePreview.tsx"
import { ImageFilePreview } from "./pictures/ImageFilePreview.tsx"
import type { BytesPreviewProps, TextPreviewProps } from "./PreviewProps.ts"
import { SlidesFilePreview } from "./slides/SlidesFilePreview.tsx"
import { SvgFilePreview } from "./svg/SvgFilePreview.tsx"
import { DelimitedFilePreview } from "./table/DelimitedFilePreview.tsx"

export type FilePreview =
  | { readonly reads: "bytes"; readonly View: ComponentType<BytesPreviewProps> }
  | {
      readonly reads: "text"
      readonly Rendered: ComponentType<TextPreviewProps>
      /** In characters: longer texts would hold up the page, so they are shown as they are. */
      readonly longestText: number
    }

const LONGEST_DOCUMENT = 1_000_000

const previews: readonly (readonly [names: RegExp, preview: FilePreview])[] = [
  [/\.(?:png|jpe?g|gif|webp|avif|bmp|ico)$/i, { reads: "bytes", View: ImageFilePreview }],
  [
    /\.(?:mp4|m4v|webm|mov|ogv|mkv)$/i,
    { reads: "bytes", View: (props) => <MediaFilePreview kind="video" {...props} /> }
  ],
  [
    /\.(?:mp3|m4a|aac|wav|ogg|oga|opus|flac|weba)$/i,
    { reads: "bytes", View: (props) => <MediaFilePreview kind="audio" {...props} /> }
  ],
  [/\.pdf$/i, { reads: "bytes", View: PdfFilePreview }],
  [/\.(?:pptx|potx)$/i, { reads: "bytes", View: SlidesFilePreview }],
  // A table is cut by itself.
  [/\.(?:csv|tsv)$/i, { reads: "text", Rendered: DelimitedFilePreview, longestText: Infinity }],
  [/\.svg$/i, { reads: "text", Rendered: SvgFilePreview, longestText: LONGEST_DOCUMENT }],
  [/\.html?$/i, { reads: "text", Rendered: HtmlFilePreview, longestText: LONGEST_DOCUMENT }],
  [
    /\.(?:md|markdown)$/i,
    { reads: "text", Rendered: MarkdownFilePreview, longestText: LONGEST_DOCUMENT }
  ]
]

/** What shows a kind of file, by the end of its name. Null for those that are text and nothing else. */
export const choosePreview = (path: string): FilePreview | null =>
  previews.find(([names]) => names.test(path))?.[1] ?? null
