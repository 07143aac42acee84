/*
 * Shows the live pill in the gallery: in its various states, as it looks on the meeting's own
 * page, and coming and going. One fixed set of recording controls is the base, and each pill
 * overrides the state in it. All examples share one main process, which is told about the
 * microphones once, when the module loads.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"
import type { LivePillStatus } from "./listPill.ts"
import { LiveMeetingPill } from "./pill/LiveMeetingPill.tsx"
import { LiveMeetingPillPresence } from "./pill/LiveMeetingPillPresence.tsx"
import { RecordingActions } from "./RecordingActions.tsx"
import { RecordingStatus } from "./RecordingStatus.tsx"
import type { DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

const main = aMainProcess()
main.tell("recording.microphone", { names: ["Headset", "Webcam"], chosen: null, active: "Headset" })

/**
 * Resolves at once and changes nothing, so pressing a button leaves the pill in the state it was
 * given.
 */
const done = async (): Promise<void> => {}
/**
 * The duration of 754 seconds is 12 minutes and 34 seconds. It stands still, as nothing here
 * counts on.
 */
const recording: DesktopRecordingControls = {
  isKnown: true,
  state: "recording",
  meetingId: "spring",
  title: null,
  calendarEventTitle: null,
  seconds: 754,
  liveStream: "connected",
  livePill: { status: "recording", meetingId: "spring" },
  saveStates: new Map(),
  pause: done,
  resume: done,
  stop: done,
  retryMeetingSave: done
}

/**
 * The state goes into the recording controls, while the status is handed over beside them. Neither
 * is derived from the other, so an example has to name a pair that belongs together, such as
 * saving with processing. Tiles move in the state recording alone.
 */
function Pill({
  state = "recording",
  status = "recording",
  title = "The spring catalogue",
  isOwnPage = false
}: {
  readonly state?: DesktopRecordingControls["state"]
  readonly status?: LivePillStatus
  readonly title?: string
  readonly isOwnPage?: boolean
}) {
  const shown = { ...recording, state }
  return (
    <LiveMeetingPill
      meetingId={title}
      title={title}
      status={<RecordingStatus status={status} recording={shown} />}
      isMoving={state === "recording"}
      actions={<RecordingActions recording={shown} />}
      onOpen={isOwnPage ? null : () => {}}
    />
  )
}

/**
 * Returns a component and not an element, with the runtime around whatever is shown, so an example
 * needs no provider of its own.
 */
const show = (children: ReactNode) => () => (
  <RpcRuntimeProvider runtime={main.runtime}>
    <div className="grid gap-4">{children}</div>
  </RpcRuntimeProvider>
)

/**
 * On hiding, the children turn to false in the same render as isVisible. The pill seen while it
 * closes is therefore the one that the presence has kept.
 */
function ComesAndGoes() {
  const [isVisible, setVisible] = useState(true)
  return (
    <>
      <SivoButton className="justify-self-start" onClick={() => setVisible(!isVisible)}>
        {isVisible ? "Hide" : "Show"}
      </SivoButton>
      <LiveMeetingPillPresence isVisible={isVisible}>
        {isVisible && <Pill />}
      </LiveMeetingPillPresence>
    </>
  )
}

/**
 * The repeated title is 23 characters taken 40 times, 920 in all, which shows a pill whose title
 * is far longer than its line.
 */
export default {
  title: "Live recording",
  examples: {
    "In the list": show(
      <>
        <Pill />
        <Pill state="paused" title="Washed rinds" />
        <Pill state="starting" status="joining" title="Harbour market" />
        <Pill state="saving" status="processing" title="Cold room" />
        <Pill state="success" status="completed" title="Yearly stocktaking" />
        <Pill title={"Planning of everything ".repeat(40)} />
      </>
    ),
    "On the meeting’s page": show(
      <>
        <Pill isOwnPage />
        <Pill isOwnPage state="reconnecting" />
        <Pill isOwnPage state="success" status="completed" />
      </>
    ),
    "Comes and goes": show(<ComesAndGoes />)
  }
} satisfies GallerySection
