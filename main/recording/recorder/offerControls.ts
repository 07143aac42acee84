/*
 * Turns the recorder's events into what the tray shows and pairs it with the commands it can send.
 * The commands are made once and reused in each value; just the activity changes. While the
 * recorder isn't available the stream gives null instead.
 */
import { Stream } from "effect"
import type { RecordingEvent } from "#shared/desktop/recording/rpc.ts"
import type { RecorderState } from "#shared/desktop/recording/states.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { OfferedControls } from "../../desktop/recording-controls/index.ts"
import type { MeetingRecorder } from "./MeetingRecorder.ts"

const log = getLogger("recording")
const source = "tray"

interface RecorderToControl {
  readonly opening: Promise<MeetingRecorder>
  readonly events: Stream.Stream<RecordingEvent>
  readonly isAvailable: Stream.Stream<boolean>
}

/** What the tray can ask of the recorder, anew with all that it does. */
export function offerControls({
  opening,
  events,
  isAvailable
}: RecorderToControl): Stream.Stream<OfferedControls | null> {
  // Makes a command that waits for the recorder to open, so a click before then isn't lost. Nobody
  // awaits the result, so a failure in opening or acting ends in the log.
  const ask = (act: (recorder: MeetingRecorder) => Promise<unknown>) => () =>
    void opening.then(act).catch((error: unknown) => {
      log.error("The recorder did not do what the tray asked", { error })
    })
  const commands = {
    start: ask((recorder) => recorder.start(source)),
    pause: ask(({ session }) => session.pauseRecording(source)),
    resume: ask((recorder) => recorder.resume(source)),
    stop: ask(({ session }) => session.finalizeRecording(source))
  }
  // Begins with none, since zipLatestWith gives nothing until both sides have a value. Repeats are
  // dropped after the mapping: going from recording to reconnecting tells the tray nothing new.
  const activities = events.pipe(
    Stream.filter((event) => "title" in event),
    Stream.map(({ state }) => toActivity(state)),
    (changes) => Stream.concat(Stream.succeed(toActivity(null)), changes),
    Stream.changes
  )
  return Stream.zipLatestWith(isAvailable, activities, (isOn, activity) =>
    isOn ? { activity, ...commands } : null
  )
}

/**
 * Folds the recorder's states into the few that the tray tells apart; null, for no event yet,
 * falls to the default.
 */
function toActivity(state: RecorderState | null): OfferedControls["activity"] {
  switch (state) {
    case "recording":
    case "reconnecting":
      return "recording"
    case "paused":
    case "auto_end_confirmation":
      return "paused"
    case "starting":
      return "starting"
    default:
      // The next meeting can begin while the last one ends and is saved.
      return "none"
  }
}
