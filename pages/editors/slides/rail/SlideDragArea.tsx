import {
  type Active,
  closestCenter,
  type CollisionDetection,
  DndContext,
  DragOverlay,
  type Over,
  useSensor,
  useSensors
} from "@dnd-kit/core"
import { type ReactNode, type RefObject, useState } from "react"
import { createPortal } from "react-dom"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getSlideRailAnnouncements } from "./getSlideRailAnnouncements.ts"
import { SlideRailPointerSensor } from "./SlideRailPointerSensor.ts"
import { ThumbnailDrawing } from "./SlideThumbnail.tsx"

/** A press that moves less is a click. */
const sensorOptions = { activationConstraint: { distance: 5 } }

export interface SlideDrag {
  readonly active: Active
  /** Null outside the place, where nothing is dropped. */
  readonly over: Over | null
}

interface SlideDragAreaProps {
  /** Holds the thumbnails. */
  readonly place: RefObject<HTMLElement | null>
  /** In the order in which they are shown. */
  readonly slideIds: readonly string[]
  /** Names the words that say how slides are moved by keys. */
  readonly describedBy: string
  /** How many the drag takes along. */
  readonly count?: number
  /** Null when it is over. */
  readonly onFollow: (drag: SlideDrag | null) => void
  readonly onDrop: (drag: SlideDrag) => void
  readonly children: ReactNode
}

/** Where small slides can be dragged to other places among them. */
export function SlideDragArea({
  place,
  slideIds,
  describedBy,
  count = 1,
  onFollow,
  onDrop,
  children
}: SlideDragAreaProps) {
  const t = useTranslations("SlideRail")
  const [draggedId, setDraggedId] = useState<string | null>(null)
  const sensors = useSensors(useSensor(SlideRailPointerSensor, sensorOptions))
  const findSlide: CollisionDetection = (area) => {
    const box = place.current?.getBoundingClientRect()
    const pointer = area.pointerCoordinates
    const isInside =
      box &&
      pointer &&
      pointer.x >= box.left &&
      pointer.x <= box.right &&
      pointer.y >= box.top &&
      pointer.y <= box.bottom
    return isInside ? closestCenter(area) : []
  }
  const end = (): void => {
    setDraggedId(null)
    onFollow(null)
  }
  return (
    <DndContext
      id={describedBy}
      sensors={sensors}
      collisionDetection={findSlide}
      accessibility={{ ...getSlideRailAnnouncements(t, slideIds), restoreFocus: false }}
      onDragStart={({ active }) => {
        setDraggedId(String(active.id))
        onFollow({ active, over: null })
      }}
      onDragMove={onFollow}
      onDragOver={onFollow}
      onDragEnd={(drag) => {
        end()
        onDrop(drag)
      }}
      onDragCancel={end}
    >
      {children}
      {createPortal(
        <DragOverlay dropAnimation={null}>
          {draggedId !== null && (
            <div className="relative size-full cursor-grabbing overflow-hidden rounded-control bg-white opacity-90 shadow-menu">
              <ThumbnailDrawing slideId={draggedId} />
              {count > 1 && (
                <span className="absolute end-1 top-1 rounded-full bg-brand-600 px-2 text-ui-sm text-white-default">
                  {count}
                </span>
              )}
            </div>
          )}
        </DragOverlay>,
        document.body
      )}
    </DndContext>
  )
}
