/*
 * Gallery examples of file previews, a zoomable picture and the skeletons shown while documents
 * load. The first two stand inside Page, which supplies a query client filled beforehand and a
 * Suspense boundary; the skeletons need neither. The default export hands the examples to the
 * gallery, where the keys of the object name them.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query"
import { Suspense, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { IconDownload } from "../../base/design-system/index.ts"
import { aClientEnv } from "../../service/account/examples/aClientEnv.ts"
import { procedureUtils } from "../../service/query/index.ts"
import { CodeSkeleton, TableSkeleton, TextSkeleton } from "../message-parts/index.ts"
import { DocumentPreviewElement } from "./DocumentPreviewElement.tsx"
import { ThumbnailButton } from "./ThumbnailButton.tsx"
import { ZoomableImage } from "./ZoomableImage.tsx"

const queryClient = new QueryClient()
// Filled when the module loads, before anything renders, so that a reader of the client
// environment finds data in this client instead of starting out pending.
queryClient.setQueryData(procedureUtils.client.env.queryKey(), aClientEnv())

/**
 * One spreadsheet, one sound, one name of 208 characters without a type, and one file of which
 * nothing is known. The last has "" as its React key below, so a second nameless file would clash
 * with it.
 */
const files = [
  { name: "Price list.xlsx", type: "application/vnd.ms-excel" },
  { name: "Call with the dairy.mp3", type: "audio/mpeg" },
  { name: `${"a very long name ".repeat(12)}.pdf` },
  {}
]

/** Files ask where the file service is. */
function Page({ children }: { readonly children: ReactNode }) {
  return (
    <QueryClientProvider client={queryClient}>
      <Suspense>{children}</Suspense>
    </QueryClientProvider>
  )
}

function Documents() {
  return (
    <Page>
      {(["plain", "chat-message-grid", "chat-input"] as const).map((surface) => (
        <div key={surface} className="mb-4 flex max-w-measure flex-wrap gap-1.5">
          {files.map((file) => (
            <DocumentPreviewElement key={file.name ?? ""} file={file} surface={surface} />
          ))}
        </div>
      ))}
    </Page>
  )
}

/**
 * The colours contain "#", which would start a fragment and cut the drawing off if it were not
 * encoded.
 */
const drawing = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="500"><rect width="800" height="500" fill="#d7c9a8"/><circle cx="400" cy="250" r="180" fill="#2f6f5e"/></svg>'
)}`

function Picture() {
  // The button is a sibling of the picture, so pressing it does not zoom. The relative box is what
  // its absolute position refers to.
  return (
    <Page>
      <div className="relative w-60">
        <ZoomableImage src={drawing} alt="A field" showBlur className="w-full rounded-card-md" />
        <ThumbnailButton
          icon={IconDownload}
          aria-label="Save the picture"
          className="absolute end-2 top-2"
        />
      </div>
    </Page>
  )
}

function Loading() {
  return (
    <div className="grid max-w-measure gap-6">
      <TextSkeleton />
      <div className="h-48 rounded-card-md border border-default">
        <CodeSkeleton />
      </div>
      <div className="h-48">
        <TableSkeleton />
      </div>
    </div>
  )
}

export default {
  title: "Files and documents of messages",
  examples: { Documents, Picture, "Documents on their way": Loading }
} satisfies GallerySection
