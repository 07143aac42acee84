/*
 * Renders RecorderView with fixed views, so that each look of the recorder window can be seen
 * without a store or a main process. The examples end in show, which lays a partial view over
 * aView; showPrompt does the same for the state "prompt" and gives back a function instead of an
 * element. Actions from the view end in doNothing, so a click on a button leaves an example as it
 * is.
 */
import type { PillState, PromptContext } from "#shared/desktop/recording/states.ts"
import { meetingProviders } from "#shared/records/meetings/meetingProviders.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import type { PillView } from "./PillStore.ts"
import { RecorderView } from "./RecorderView.tsx"

const doNothing = (): void => {}

const states: readonly PillState[] = [
  "starting",
  "recording",
  "paused",
  "reconnecting",
  "live_transcript_unavailable",
  "saving",
  "success",
  "audio_missing",
  "max_duration_reached",
  "rate_limited",
  "error"
]

/**
 * The duration counts in seconds: 754 is 12 minutes and 34 seconds. Examples override single
 * fields of this view, so a field that an example leaves out has the value given here.
 */
const aView: PillView = {
  state: "recording",
  duration: 754,
  micLevels: [0.1, 0.5, 0.9, 0.7, 0.8, 0.4, 0.6, 0.9, 0.5, 0.3, 0.2, 0.1],
  systemLevels: Array.from({ length: 12 }, () => 0),
  levelsAtMs: 0,
  isVisible: true,
  promptContext: null,
  isPromptMenuOpen: false,
  hasOpenedMeetingChoices: false,
  isRedesign: false
}

/** As on a desktop: always dark. */
const show = (view: Partial<PillView>, size = "h-10") => (
  <div key={JSON.stringify(view)} data-theme="dark" className={`w-90 ${size}`}>
    <RecorderView view={{ ...aView, ...view }} onAction={doNothing} />
  </div>
)

/**
 * The state and the context come after the spread, so a view passed in can't replace them.
 * Providers needs elements rather than a component and therefore calls the result at once.
 */
const showPrompt =
  (promptContext: PromptContext, view: Partial<PillView> = {}, size = "h-24") =>
  () =>
    show({ ...view, state: "prompt", promptContext }, size)

/**
 * The three titles are an ordinary one, one of 9200 characters (23 times 400) and an empty one.
 * The index serves as id, so the choices stay distinct whatever their titles are.
 */
const severalMeetings: PromptContext = {
  trigger: "mic",
  appName: "Zoom",
  meeting: { title: "Standup", meetingProvider: "zoom" },
  offersMeetingChoices: true,
  meetingChoices: ["Standup", "Planning of everything ".repeat(400), ""].map((title, index) => ({
    calendarEventId: String(index),
    title
  }))
}

export default {
  title: "Recorder window",
  examples: {
    // The key that show makes from the partial view differs for each state, so the list needs no
    // other.
    Pill: () => <div className="grid gap-2">{states.map((state) => show({ state }))}</div>,
    Nub: () => (
      <div className="grid gap-2">
        {(["recording", "paused", "reconnecting", "success"] as const).map((state) =>
          show({ state, isRedesign: true }, "h-34")
        )}
      </div>
    ),
    IsItOver: () => show({ state: "auto_end_confirmation" }, "h-24"),
    ProgramListens: showPrompt({ trigger: "mic", appName: "Zoom" }),
    ProgramMenu: showPrompt({ trigger: "mic", appName: "Zoom" }, { isPromptMenuOpen: true }),
    SeveralMeetings: showPrompt(severalMeetings),
    SeveralMeetingsMenu: showPrompt(severalMeetings, { isPromptMenuOpen: true }, "h-48"),
    Providers: () => (
      <div className="grid gap-2">
        {meetingProviders.map((meetingProvider) =>
          showPrompt({ trigger: "calendar", meeting: { title: "Standup", meetingProvider } })()
        )}
      </div>
    ),
    LongTitle: showPrompt({
      trigger: "calendar",
      meeting: { title: "Planning of everything ".repeat(400), meetingProvider: "zoom" }
    })
  }
} satisfies GallerySection
