import {
  DndContext,
  DragOverlay,
  useSensor,
  useSensors,
  type CollisionDetection,
  type DragMoveEvent,
  type DroppableContainer
} from "@dnd-kit/core"
import { Direction } from "radix-ui"
import { createContext, useMemo, useState, type ReactNode } from "react"
import { usePanelContext } from "../dock/PanelContext.ts"
import { panelCollisionDetection } from "./panelCollisionDetection.ts"
import { readPanelDndData, tabListId } from "./PanelDndData.ts"
import {
  panelDragTargetFromOver,
  samePanelDragTarget,
  type PanelDragTarget,
  type Point
} from "./PanelDragTarget.ts"
import { PanelPointerSensor } from "./PanelPointerSensor.ts"

export interface PanelDragState {
  readonly tabId: string | null
  readonly target: PanelDragTarget | null
}

/** What the collision rule tells of the area under the pointer. */
interface PanelHit {
  readonly droppableContainer: DroppableContainer
  readonly pointer: Point
}

const atRest: PanelDragState = { tabId: null, target: null }

export const PanelDragContext = createContext(atRest)
/** Apart, for who only has to know that a tab is on its way. */
export const DraggedPanelTabContext = createContext<string | null>(null)

/** A press that moves less is a click. */
const sensorOptions = { activationConstraint: { distance: 5 } }
/** Only strips follow the pointer; what the panes show stays where it was scrolled to. */
const autoScroll = { canScroll: (element: Element) => element.hasAttribute("data-panel-strip") }
const says = () => undefined
/** Only a pointer drags tabs, so nothing of it is read out. */
const accessibility = {
  announcements: {
    onDragStart: says,
    onDragOver: says,
    onDragEnd: says,
    onDragCancel: says
  },
  screenReaderInstructions: { draggable: "" },
  restoreFocus: false
}

/**
 * The toolkit draws every tab again whenever the pointer enters another area. So it is told only of
 * strips, which it scrolls, and not of each tab and pane; the hit itself says what it is.
 */
const findArea: CollisionDetection = (area) => {
  const data = panelCollisionDetection(area)[0]?.data as PanelHit | undefined
  if (!data) return []
  const over = readPanelDndData(data.droppableContainer.data.current)
  return [{ id: over?.type === "tab" ? tabListId(over.groupId) : "pane", data }]
}

export interface PanelDragProps {
  /** The tab as it is seen under the pointer. */
  readonly renderTab: (tabId: string) => ReactNode
  readonly children?: ReactNode
}

/** Lets people drag tabs to other places in their strip, to other groups and to the edges of panes. */
export function PanelDrag({ renderTab, children }: PanelDragProps) {
  const { store } = usePanelContext()
  const isRightToLeft = Direction.useDirection() === "rtl"
  const sensors = useSensors(useSensor(PanelPointerSensor, sensorOptions))
  const [drag, setDrag] = useState(atRest)

  // The toolkit's own `over` is one step behind.
  const readTarget = ({ active, collisions }: DragMoveEvent): PanelDragTarget | null => {
    const data = collisions?.[0]?.data as PanelHit | undefined
    const area = data?.droppableContainer
    const rect = area?.node.current?.getBoundingClientRect()
    const over = area && rect ? { data: area.data, rect } : null
    const { state } = store.getSnapshot()
    const pointer = data?.pointer ?? null
    return panelDragTargetFromOver(over, pointer, state, String(active.id), isRightToLeft)
  }
  const follow = (event: DragMoveEvent): void => {
    const target = readTarget(event)
    setDrag((drag) => (samePanelDragTarget(drag.target, target) ? drag : { ...drag, target }))
  }
  const drop = (event: DragMoveEvent): void => {
    const tabId = String(event.active.id)
    const target = readTarget(event)
    setDrag(atRest)
    if (target?.kind === "tabs") store.moveTab(tabId, target.groupId, target.index)
    if (target?.kind === "pane") store.dropTab(tabId, target.nodeId, target.zone)
  }
  const dragged = useMemo(
    () => (drag.tabId === null ? null : renderTab(drag.tabId)),
    [drag.tabId, renderTab]
  )

  return (
    <DndContext
      sensors={sensors}
      collisionDetection={findArea}
      autoScroll={autoScroll}
      accessibility={accessibility}
      onDragStart={({ active }) => setDrag({ tabId: String(active.id), target: null })}
      onDragMove={follow}
      onDragOver={follow}
      onDragEnd={drop}
      onDragCancel={() => setDrag(atRest)}
    >
      <DraggedPanelTabContext value={drag.tabId}>
        <PanelDragContext value={drag}>{children}</PanelDragContext>
      </DraggedPanelTabContext>
      <DragOverlay dropAnimation={null}>{dragged}</DragOverlay>
    </DndContext>
  )
}
