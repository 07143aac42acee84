/*
 * Draws grey shapes in the layout of a document list, a tile and a card. The first two are
 * components, while AgentsCardSkeleton takes a number and sets its own key, so it can be handed
 * straight to map.
 */
import { SivoCard, SivoSkeleton } from "../../../base/design-system/index.ts"

/**
 * One row is drawn for each width, and the width is also the row's key, so the entries must
 * differ. They are whole class names because Tailwind finds classes by reading the source text.
 */
const documentWidths = ["w-2/5", "w-3/5", "w-1/3", "w-1/2"]

/** Stands for a list of documents. */
export function DocumentsListSkeleton() {
  return (
    <ul aria-busy="true" className="flex flex-col">
      {documentWidths.map((width) => (
        <li key={width} className="flex h-9 items-center gap-2">
          <SivoSkeleton className="size-4 shrink-0" />
          <div className="min-w-0 flex-1">
            <SivoSkeleton className={`h-4 ${width}`} />
          </div>
          <SivoSkeleton className="h-3 w-12 shrink-0" />
        </li>
      ))}
    </ul>
  )
}

/** Stands for a bot. */
export function KivetTileSkeleton() {
  // The picture takes its height from its width, so it stays square in a grid column of any size.
  return (
    <div className="flex flex-col gap-3 rounded-card-md p-3 inset-ring inset-ring-default">
      <SivoSkeleton className="aspect-square w-full rounded-control" />
      <SivoSkeleton className="h-4 w-1/3" />
      <SivoSkeleton className="h-4 w-2/3" />
    </div>
  )
}

/** Stands for an agent. */
export const AgentsCardSkeleton = (index: number) => (
  <SivoCard key={index} className="flex flex-col gap-3 p-4">
    <SivoSkeleton className="size-10 rounded-control" />
    <SivoSkeleton className="h-4 w-2/3" />
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="h-4 w-1/2" />
  </SivoCard>
)
