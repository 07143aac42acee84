/*
 * Answers the main window's calls by handing them to the recorder once it is open. Plain requests
 * run one action and return its answer, while the others are subscriptions that give the current
 * value first and then each change. The prompt switches are the exception: they belong to the
 * recording controls and don't wait for the recorder.
 */
import { Effect, Queue, Stream } from "effect"
import { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { type PromptSwitches, RecordingControls } from "../../desktop/recording-controls/index.ts"
import type { MeetingRecorder } from "./MeetingRecorder.ts"
import { Recorder } from "./Recorder.ts"

const source = "main_window"

/** What the main window may ask about meetings. */
export const recordingRpcs = RecordingRpcs.toLayer(
  Effect.gen(function* () {
    const { whenOpen, changes } = yield* Recorder
    const { switches, setSwitch } = yield* RecordingControls
    // Waits for the recorder and then acts, whether the act answers at once or with a promise.
    // Effect.promise has no typed error, so a rejection ends the call as a defect.
    const ask = <Answer>(act: (recorder: MeetingRecorder) => Answer | Promise<Answer>) =>
      Effect.promise(async () => act(await whenOpen()))

    // A window that joins in the middle of a meeting first gets the events that describe the
    // present state, then the live ones.
    const events = Stream.unwrap(
      ask((recorder) => Stream.concat(Stream.fromIterable(recorder.getCurrentEvents()), changes))
    )
    // Makes a subscription out of a way to read a value and a way to hear that it changed.
    // Listeners are told without a value, so it is read afresh each time.
    const follow = <Value>(
      read: (recorder: MeetingRecorder) => Value,
      subscribe: (recorder: MeetingRecorder, tell: () => void) => () => void
    ) =>
      Subscription.events(
        Stream.unwrap(
          ask((recorder) =>
            Stream.callback<Value>((queue) => {
              // Listeners are plain callbacks outside any effect, which is why the offer is the
              // synchronous one.
              const tell = () => void Queue.offerUnsafe(queue, read(recorder))
              // Gives the present value right away; without it a subscriber would hear nothing
              // until the first change.
              tell()
              // Ties the listener to the stream: when the window stops following, the function
              // that subscribe returned is called.
              return Effect.acquireRelease(
                Effect.sync(() => subscribe(recorder, tell)),
                (stop) => Effect.sync(stop)
              )
            })
          )
        )
      )
    const followSwitch = (name: keyof PromptSwitches) =>
      Subscription.fromValues(Stream.map(switches, (current) => current[name]))
    // Answers with the value that was set, so the caller has it without waiting for the
    // subscription.
    const change = (name: keyof PromptSwitches, isOn: boolean) =>
      Effect.sync(() => {
        setSwitch(name, isOn)
        return isOn
      })
    return RecordingRpcs.of({
      "recording.events": () => Subscription.events(events),
      "recording.start": (options) => ask((recorder) => recorder.start(source, options)),
      "recording.pause": () => ask(({ session }) => session.pauseRecording(source)),
      "recording.resume": () => ask((recorder) => recorder.resume(source)),
      "recording.stop": () => ask(({ session }) => session.finalizeRecording(source)),
      "recording.setTitle": ({ meetingId, title }) =>
        ask((recorder) => recorder.setMeetingTitle(meetingId, title)),
      "recording.transcript": ({ meetingId, from }) =>
        ask((recorder) => recorder.readTranscript(meetingId, from)),
      "recording.retrySave": ({ meetingId }) =>
        ask(({ saving }) => saving.saver.retryNow(meetingId)),
      "recording.discard": ({ meetingId }) => ask(({ saving }) => saving.saver.discard(meetingId)),
      "recording.diagnostics": ({ meetingId }) =>
        ask(async ({ diagnostics }) => {
          const bundle = await diagnostics.getMeetingDiagnostics(meetingId)
          // Copies the bundle's own fields into a plain object; a missing bundle is passed on as
          // it is.
          return bundle && { ...bundle }
        }),
      "recording.microphone": () =>
        follow(
          ({ capture }) => capture.getMicrophone(),
          ({ capture }, tell) => capture.followMicrophone(tell)
        ),
      "recording.chooseMicrophone": ({ name }) =>
        ask(({ capture }) => capture.chooseMicrophone(name)),
      "recording.isNub": () =>
        follow(
          ({ window }) => window.isRedesign,
          ({ window }, tell) => window.followRedesign(tell)
        ),
      "recording.setNub": ({ enabled }) =>
        ask(({ window }) => {
          window.setRedesign(enabled)
          return enabled
        }),
      "meetingPrompts.autoDetect": () => followSwitch("autoDetect"),
      "meetingPrompts.setAutoDetect": ({ enabled }) => change("autoDetect", enabled),
      "meetingPrompts.preMeetingPrompt": () => followSwitch("preMeetingPrompt"),
      "meetingPrompts.setPreMeetingPrompt": ({ enabled }) => change("preMeetingPrompt", enabled),
      "meetingPrompts.mutedApps": () =>
        follow(
          ({ prompts }) => prompts.mutedApps.all,
          ({ prompts }, tell) => prompts.mutedApps.follow(tell)
        ),
      "meetingPrompts.unmuteApp": ({ key }) => ask(({ prompts }) => prompts.mutedApps.unmute(key))
    })
  })
)
