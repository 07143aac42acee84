import { cn } from "../../base/design-system/index.ts"

export interface ArtLightTileProps {
  /** The picture's address. It is shown as it is stored. */
  readonly art: string
  /** Of the picture, in pixels. */
  readonly size: number
  readonly className?: string | undefined
}

/** A picture that only decorates, on a light tile in both themes. */
export function ArtLightTile({ art, size, className }: ArtLightTileProps) {
  return (
    <div
      data-theme="light"
      className={cn(
        "grid place-items-center overflow-hidden rounded-card-md bg-muted ring-1 ring-default",
        className
      )}
    >
      <img src={art} alt="" width={size} height={size} draggable={false} />
    </div>
  )
}
