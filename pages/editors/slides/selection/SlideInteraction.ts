import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ElementTarget, SlidePoint } from "#shared/records/presentations/choices.ts"
import type {
  IntentOf,
  PresentationIntent
} from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { glueGestureDraft } from "../gestures/connectionSites.ts"
import { diagramBoxAt, diagramEndsOf } from "../gestures/diagrams.ts"
import {
  FREE_LINE,
  type Gesture,
  type Handle,
  type LineEnd,
  type Modifiers,
  type Placement
} from "../gestures/Gesture.ts"
import { lineLength } from "../gestures/lines.ts"
import {
  gesturePlacementFor,
  MIN_SHAPE_SIZE,
  movedBy,
  placementOf
} from "../gestures/resolveGestureDraft.ts"
import { snapGestureDraft } from "../gestures/snapGestureDraft.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"
import { PresentationEditorClientError } from "../session/PresentationEditorClient.ts"
import { targetOf } from "../session/targetOf.ts"
import { type TablePart, tableRegion, tracksOf } from "../tables/tableGrid.ts"
import { transformIntent } from "./transformIntent.ts"

/** What a slide can be given; the slide is the one that is shown. */
export type InsertRequest = {
  readonly [Kind in InsertKind]: Omit<IntentOf<Kind>, "slideId">
}[InsertKind]
type InsertKind =
  | "shape.add"
  | "shape.addTextBox"
  | "table.add"
  | "image.add"
  | "connector.add"
  | "diagram.addLabel"
  | "elements.paste"

export type ElementOrder = IntentOf<"shape.order">["order"]
/** From far forward to far back. */
export const ELEMENT_ORDERS: readonly ElementOrder[] = ["front", "forward", "backward", "back"]

/** Why a change came to nothing. */
export type Refusal = "text-unsaved" | "deck-full" | "gone" | "failed"

/** Where elements were put. They are shown there until the slide is drawn so. */
export interface HeldTransform {
  readonly placements: ReadonlyMap<string, Placement>
  /** The deck has taken it; its drawing may still be on its way. */
  readonly isCommitted: boolean
}

export interface SlideInteractionState {
  /** The slide that is shown. */
  readonly slideId: string | null
  readonly selectedIds: readonly string[]
  /** Of the only table that is selected. Null for all of it. */
  readonly tablePart: TablePart | null
  readonly gesture: Gesture | null
  /** Where the grabbed element would lie. */
  readonly draft: Placement | null
  readonly held: readonly HeldTransform[]
  /** A new record each time. */
  readonly refused: { readonly reason: Refusal } | null
}

export interface SlideInteractionHost {
  readonly applyIntent: (intent: PresentationIntent) => Promise<IntentOutcome>
  readonly settleTexts: () => Promise<"settled" | "uncommitted">
  /** Opens the text of an element that was just put there. */
  readonly openNewText: (slide: SlideState, element: ElementState) => void
  /** Where the slide stands now. */
  readonly findSlide: (slideId: string) => SlideState | undefined
}

/** In pixels of the screen. */
const SNAP_RADIUS = 6
const TEXT_INSERTS: ReadonlySet<InsertKind> = new Set(["shape.addTextBox", "diagram.addLabel"])

/** What is selected on the slide that is shown, and what people do with it. */
export class SlideInteraction {
  readonly #host: SlideInteractionHost
  readonly #listeners = new Listeners()
  #isInserting = false
  #lastTurn: Promise<unknown> = Promise.resolve()
  #state: SlideInteractionState = {
    slideId: null,
    selectedIds: [],
    tablePart: null,
    gesture: null,
    draft: null,
    held: [],
    refused: null
  }

  constructor(host: SlideInteractionHost) {
    this.#host = host
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): SlideInteractionState => this.#state

  get slide(): SlideState | undefined {
    const { slideId } = this.#state
    return slideId === null ? undefined : this.#host.findSlide(slideId)
  }

  /** Those that are still there, in drawing order. */
  get selectedElements(): readonly ElementState[] {
    const { selectedIds } = this.#state
    return this.slide?.elements.filter(({ elementId }) => selectedIds.includes(elementId)) ?? []
  }

  /** Another slide is shown, with nothing selected on it yet. */
  showSlide(slideId: string): void {
    if (slideId === this.#state.slideId) return
    this.#change({
      slideId,
      selectedIds: [],
      tablePart: null,
      gesture: null,
      draft: null,
      held: []
    })
  }

  selectElement({ elementId }: Pick<ElementState, "elementId">, extend = false): void {
    const { selectedIds } = this.#state
    if (selectedIds.includes(elementId)) return
    this.selectElements(extend ? [...selectedIds, elementId] : [elementId])
  }

  selectElements(selectedIds: readonly string[]): void {
    this.#change({ selectedIds, tablePart: null, draft: null })
  }

  /** A row, a column or a line of a table. */
  selectTablePart({ elementId }: Pick<ElementState, "elementId">, tablePart: TablePart): void {
    this.#change({ selectedIds: [elementId], tablePart, draft: null })
  }

  deselectElement({ elementId }: Pick<ElementState, "elementId">): void {
    this.selectElements(this.#state.selectedIds.filter((id) => id !== elementId))
  }

  clearSelection(): void {
    if (this.#state.selectedIds.length > 0) this.selectElements([])
  }

  placementFor(element: ElementState): Placement | null {
    return shownPlacement(this.#state, element)
  }

  /** Grabs an element, and all that is selected with it. */
  beginGesture(element: ElementState, handle: Handle, initialPointer: SlidePoint): void {
    const ends = handle.kind === "diagramEnd" ? diagramEndsOf(element) : null
    const placement = this.placementFor(element)
    const initial = placement && (ends ? { ...placement, lineEnds: ends } : placement)
    const carried = handle.kind === "move" ? this.#movableSelection() : [element]
    if (!initial || !element.canTransform) return
    // Where an arrow of a diagram runs follows from its boxes.
    if (handle.kind === "move" && diagramEndsOf(element)) return
    this.#change({
      gesture: {
        elementId: element.elementId,
        elementIds: carried.map(({ elementId }) => elementId),
        handle,
        initial,
        initialPointer,
        hasMoved: false
      },
      draft: null
    })
  }

  moveGesture(pointer: SlidePoint, slideUnitsPerPixel: number, modifiers: Modifiers): void {
    const { slide } = this
    const { gesture } = this.#state
    if (!gesture || !slide) return
    const delta = {
      x: pointer.x - gesture.initialPointer.x,
      y: pointer.y - gesture.initialPointer.y
    }
    const radius = SNAP_RADIUS * slideUnitsPerPixel
    const snapped = snapGestureDraft(gesture, delta, slide, radius, modifiers)
    const targets = slide.elements.filter(({ elementId }) => elementId !== gesture.elementId)
    const draft = glueGestureDraft(gesture, snapped, targets, slideUnitsPerPixel, modifiers)
    this.#change({ gesture: gesture.hasMoved ? gesture : { ...gesture, hasMoved: true }, draft })
  }

  cancelGesture(): void {
    if (this.#state.gesture) this.#change({ gesture: null, draft: null })
  }

  /** Lets go. True when something was moved. */
  endGesture(): boolean {
    const { gesture, draft } = this.#state
    const placements = gesture && draft ? this.#carriedPlacements(gesture, draft) : new Map()
    this.cancelGesture()
    if (!gesture?.hasMoved || !draft) return false
    const isTooShort =
      gesture.handle.kind === "lineEnd" &&
      draft.lineEnds !== undefined &&
      lineLength(draft.lineEnds) < MIN_SHAPE_SIZE
    if (gesture.handle.kind === "diagramEnd") {
      void this.reconnectDiagramEnd(gesture.elementId, gesture.handle.end, draft)
    } else if (!isTooShort) void this.applyTransform(placements, gesture.handle.kind)
    return true
  }

  /** Leads an arrow of a diagram to another of its boxes. */
  async reconnectDiagramEnd(elementId: string, end: LineEnd, draft: Placement): Promise<void> {
    const { slide } = this
    const arrow = slide?.elements.find((element) => element.elementId === elementId)
    const point = draft.lineEnds?.[end]
    const placementFor = (element: ElementState): Placement | null => this.placementFor(element)
    const box = arrow && point && diagramBoxAt(arrow, point, slide!.elements, placementFor)
    if (!slide || !point || !box) return
    await this.#hold(new Map([[elementId, draft]]), {
      kind: "diagram.reconnect",
      target: targetOf(slide, { elementId }),
      end: end === "start" ? "from" : "to",
      nodeElementId: box.elementId,
      point
    })
  }

  /** By slide units. */
  nudgeSelection(deltaX: number, deltaY: number): void {
    const moved = this.#movableSelection()
    const placements = moved.flatMap((element): [string, Placement][] => {
      const placement = this.placementFor(element)
      if (!placement) return []
      const nudged = movedBy(placement, { x: deltaX, y: deltaY })
      const isAlone = moved.length === 1 && nudged.lineEnds !== undefined
      return [[element.elementId, isAlone ? { ...nudged, lineConnections: FREE_LINE } : nudged]]
    })
    if (placements.length > 0) void this.applyTransform(new Map(placements), "move")
  }

  async applyTransform(
    placements: ReadonlyMap<string, Placement>,
    kind: Handle["kind"]
  ): Promise<void> {
    const { slide } = this
    if (!slide) return
    await this.#hold(placements, transformIntent(slide, placements, kind))
  }

  /** Shows elements where they were put while the deck takes it. */
  async #hold(
    placements: ReadonlyMap<string, Placement>,
    intent: PresentationIntent
  ): Promise<void> {
    const held: HeldTransform = { placements, isCommitted: false }
    this.#change({ held: [...this.#state.held, held] })
    // A text that the deck refuses holds no move up: it stays where it is written.
    await this.#host.settleTexts()
    const outcome = await this.#apply(intent)
    const next = outcome === "committed" ? [{ ...held, isCommitted: true }] : []
    this.#change({ held: this.#state.held.flatMap((one) => (one === held ? next : [one])) })
  }

  /** The slide is drawn as the deck has it now. */
  releaseCommitted(): void {
    const held = this.#state.held.filter(({ isCommitted }) => !isCommitted)
    if (held.length < this.#state.held.length) this.#change({ held })
  }

  async deleteSelection(): Promise<void> {
    const { slide, selectedElements } = this
    const { tablePart } = this.#state
    const [first] = selectedElements
    if (!slide || !first) return
    const isLastTrack =
      tablePart?.kind === "track" && first.table && tracksOf(first.table, tablePart.axis).length < 2
    if (first.table && tablePart && !isLastTrack) await this.#deletePart(slide, first, tablePart)
    else await this.deleteElements(slide, selectedElements)
  }

  async #deletePart(slide: SlideState, element: ElementState, part: TablePart): Promise<void> {
    if (!element.table || !(await this.#hasSettled())) return
    const { kind, axis, index } = part
    const target = targetOf(slide, element)
    const region = tableRegion(element.table, part)
    const outcome = await this.#apply(
      kind === "track"
        ? { kind: "table.delete", target, axis, index }
        : { kind: "table.borders", target, region, lines: "all", border: null }
    )
    // The place of a row is another one's now.
    if (outcome === "committed" && kind === "track" && this.#state.tablePart === part) {
      this.selectElements([element.elementId])
    }
  }

  async deleteElements(slide: SlideState, elements: readonly ElementState[]): Promise<void> {
    const targets = elements.map((element) => targetOf(slide, element))
    if (elements.length === 0) return
    if (!canDeletePresentationElements(elements)) {
      this.#refuse("failed")
      return
    }
    if (!(await this.#hasSettled())) return
    if ((await this.#apply({ kind: "shape.delete", targets })) !== "committed") return
    const gone = new Set(targets.map(({ elementId }) => elementId))
    // Something else may be selected by now.
    this.selectElements(this.#state.selectedIds.filter((id) => !gone.has(id)))
  }

  async orderSelection(order: ElementOrder): Promise<void> {
    const [target, ...others] = this.#targetsOf(this.selectedElements)
    if (!target || others.length > 0 || !(await this.#hasSettled())) return
    await this.#apply({ kind: "shape.order", target, order })
  }

  /** Puts something on a slide, usually the one that is shown, and selects it. One at a time. */
  async insertElement(
    request: InsertRequest,
    slideId = this.#state.slideId
  ): Promise<IntentOutcome> {
    if (slideId === null || this.#isInserting) return "rejected"
    this.#isInserting = true
    try {
      if (!(await this.#hasSettled())) return "rejected"
      const known = new Set(this.#host.findSlide(slideId)?.elements.map((one) => one.elementId))
      const outcome = await this.#apply({ ...request, slideId })
      const slide = this.slide
      if (outcome !== "committed" || slide?.slideId !== slideId) return outcome
      const added = slide.elements.filter(
        ({ elementId, groupId }) => groupId === null && !known.has(elementId)
      )
      this.selectElements(added.map(({ elementId }) => elementId))
      if (TEXT_INSERTS.has(request.kind) && added[0]) this.#host.openNewText(slide, added[0])
      return outcome
    } finally {
      this.#isInserting = false
    }
  }

  /** For what is pasted and dropped, several in a row: each waits until the one before lies there. */
  insertInTurn<Result>(insert: () => Promise<Result>): Promise<Result> {
    const turn = this.#lastTurn.then(insert)
    this.#lastTurn = turn.catch(() => {})
    return turn
  }

  #carriedPlacements(gesture: Gesture, draft: Placement): ReadonlyMap<string, Placement> {
    const placed = this.slide?.elements.flatMap((element): [string, Placement][] => {
      const placement = gesturePlacementFor(gesture, draft, element)
      return placement ? [[element.elementId, placement]] : []
    })
    return new Map(placed)
  }

  /** What lies in a selected group goes with it. */
  #movableSelection(): readonly ElementState[] {
    const selected = this.selectedElements
    const ids = new Set(selected.map(({ elementId }) => elementId))
    const groups = new Map(
      this.slide?.elements.map(({ elementId, groupId }) => [elementId, groupId])
    )
    const isInside = ({ groupId }: ElementState): boolean => {
      for (let id = groupId; id; id = groups.get(id) ?? null) if (ids.has(id)) return true
      return false
    }
    return selected.filter(
      (element) =>
        element.canTransform &&
        element.bounds !== null &&
        !diagramEndsOf(element) &&
        !isInside(element)
    )
  }

  #targetsOf(elements: readonly ElementState[]): ElementTarget[] {
    const { slide } = this
    return slide ? elements.map((element) => targetOf(slide, element)) : []
  }

  async #hasSettled(): Promise<boolean> {
    if ((await this.#host.settleTexts()) === "settled") return true
    this.#refuse("text-unsaved")
    return false
  }

  async #apply(intent: PresentationIntent): Promise<IntentOutcome> {
    try {
      const outcome = await this.#host.applyIntent(intent)
      if (outcome === "deck-full") this.#refuse("deck-full")
      return outcome
    } catch (error) {
      const code = error instanceof PresentationEditorClientError ? error.code : null
      // Where the whole editor has stopped, it says so itself.
      if (code === "worker-failed" || code === "editor-not-open") return "rejected"
      this.#refuse(code?.startsWith("stale-") ? "gone" : "failed")
      return "rejected"
    }
  }

  #refuse(reason: Refusal): void {
    this.#change({ refused: { reason } })
  }

  #change(change: Partial<SlideInteractionState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}

/** Where an element is shown: dragged, put there a moment ago, or as the deck has it. */
export function shownPlacement(
  { gesture, draft, held }: Pick<SlideInteractionState, "gesture" | "draft" | "held">,
  element: ElementState
): Placement | null {
  const dragged = gesture && draft && gesturePlacementFor(gesture, draft, element)
  const put = held.findLast(({ placements }) => placements.has(element.elementId))
  return (
    dragged ??
    put?.placements.get(element.elementId) ??
    (element.bounds && placementOf(element, element.bounds))
  )
}

/** What another program wrote in its own way can be shown, but not be taken out of the file. */
export const canDeletePresentationElements = (elements: readonly ElementState[]): boolean =>
  elements.length > 0 &&
  elements.every(
    ({ canTransform, kind }) => canTransform && kind !== "smartArt" && kind !== "other"
  )
