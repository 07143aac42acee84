/*
 * Leads through one report as a chain of stages: idle, picking, capturing, describing and back to
 * idle. The shortcut starts it, ElementPicker yields an element, an effect turns that into a
 * draft, and ReportDialog sends the draft. As long as the component is mounted, it also records
 * navigation and errors in reportSessionEvents, from which the snapshot of a later report takes
 * its recent events.
 */
import { useEffect, useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../base/keybindings/index.ts"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import { buildReportSelection } from "./content/buildReportSelection.ts"
import { captureReportSessionSnapshot } from "./content/captureReportSessionSnapshot.ts"
import {
  reportSessionEvents,
  toClientErrorEvent,
  toNavigationEvent
} from "./content/reportSessionEvents.ts"
import { ElementPicker } from "./picker/ElementPicker.tsx"
import { ReportDialog, type ReportDraft } from "./ReportDialog.tsx"
import { captureReportScreenshot } from "./screenshot/captureReportScreenshot.ts"

export interface InternalReportFlowProps {
  /** The kind of page at a path, without the ids in it. */
  readonly classifyRouteTemplate: (pathname: string) => string
}

/**
 * Each stage carries just what it needs, so an element exists only while capturing and a draft
 * only while describing.
 */
type Stage =
  | { readonly name: "idle" | "picking" }
  | { readonly name: "capturing"; readonly element: Element }
  | { readonly name: "describing"; readonly draft: ReportDraft }

const idle: Stage = { name: "idle" }

/** By shortcut: somebody picks what went wrong, sees its picture, describes it and sends all of it. */
export function InternalReportFlow({ classifyRouteTemplate }: InternalReportFlowProps) {
  const pathname = useAppNavigationSelector(({ pathname }) => pathname)
  const [stage, setStage] = useState<Stage>(idle)
  // Kept when the dialog is closed: the next report begins with it.
  const [description, setDescription] = useState("")
  const { desktopApi } = useDesktop()
  // Active in idle only, so pressing the shortcut again can't throw away a report that is under
  // way.
  useSivoHandleKeybinding({
    keybinding: appCommands.reportProblem,
    enabled: stage.name === "idle",
    handler: () => setStage({ name: "picking" })
  })
  // Records the first page on mount, then each change of path. The function is a dependency here
  // and in the capture below: a new one on each render would record the same path again and
  // restart a capture, so callers should pass a stable one.
  useEffect(
    () =>
      reportSessionEvents.record(
        toNavigationEvent(new Date(), pathname, classifyRouteTemplate(pathname))
      ),
    [pathname, classifyRouteTemplate]
  )
  useEffect(
    () =>
      installTelemetrySink({
        // What was dealt with would push out what wasn't.
        report: ({ level, ...report }) => {
          if (level === "error") {
            reportSessionEvents.record(toClientErrorEvent(new Date(), report))
          }
        },
        track: () => {}
      }),
    []
  )
  useEffect(() => {
    if (stage.name !== "capturing") return undefined
    const { element } = stage
    let isOver = false
    const capture = async (): Promise<void> => {
      // Selection and snapshot are read before the first await, so both describe the page as it is
      // now, however long the picture takes.
      const selection = buildReportSelection(element)
      const snapshot = captureReportSessionSnapshot(classifyRouteTemplate)
      const capture = await captureReportScreenshot(element)
      const draft = { reportId: crypto.randomUUID(), selection, snapshot, capture }
      // A picture that has begun can't be stopped. If somebody leaves meanwhile, its result is
      // dropped here instead of opening a dialog.
      if (!isOver) setStage({ name: "describing", draft })
    }
    // With the picker gone, Escape needs a listener of its own. It runs in the capture phase and
    // stops the event, so that the same key doesn't also close a dialog of the page.
    const leave = (event: KeyboardEvent): void => {
      if (event.key !== "Escape") return
      event.stopImmediatePropagation()
      setStage(idle)
    }
    addEventListener("keydown", leave, { capture: true })
    // The picker's frame has gone by the second one.
    let frame = requestAnimationFrame(() => {
      // The variable takes the second request's id, so the cleanup cancels whichever of the two
      // frames is still pending.
      frame = requestAnimationFrame(() => void capture())
    })
    return () => {
      isOver = true
      cancelAnimationFrame(frame)
      removeEventListener("keydown", leave, { capture: true })
    }
  }, [stage, classifyRouteTemplate])
  const close = (): void => setStage(idle)
  if (stage.name === "picking")
    return (
      <ElementPicker
        onPick={(element) => setStage({ name: "capturing", element })}
        onCancel={close}
      />
    )
  // Nothing is rendered while capturing, so that the flow's own interface isn't in the picture.
  if (stage.name !== "describing") return null
  return (
    <ReportDialog
      draft={stage.draft}
      clientMetadata={{ version: desktopApi?.version ?? "" }}
      description={description}
      onDescribe={setDescription}
      onSent={() => {
        setDescription("")
        close()
      }}
      onClose={close}
    />
  )
}
