/*
 * Mounts the live transcript with a made-up meeting of any length, so that a script can measure
 * what one more word costs. The segments live in a module variable that stands for the recorder's
 * memory: the page asks for them through a fake main process and is told when they change.
 * openMeeting has to run before sayWord, and each call of it starts afresh.
 */
import { createRoot } from "react-dom/client"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import { SivoProvider } from "../../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { aMainProcess } from "../../../settings/gallery/aMainProcess.ts"
import { LiveTranscript } from "../LiveTranscript.tsx"
import "../../../../base/design-system/styles.css"

/**
 * Segment 6 starts at 12 and is from "audio_in", as 6 divides by 3. Segment 7 starts at 14 and is
 * from "speaker_2", as 7 % 5 is 2.
 */
const aSegment = (segmentIndex: number): LiveTranscriptSegment => ({
  segmentIndex,
  startTime: 2 * segmentIndex,
  speakerKey: segmentIndex % 3 === 0 ? "audio_in" : `speaker_${segmentIndex % 5}`,
  text: `Sentence ${segmentIndex} is about the printer and the next catalogue.`
})

let segments: LiveTranscriptSegment[] = []
/**
 * Both do nothing until openMeeting puts in functions that are bound to its own root and main
 * process.
 */
let close = () => {}
let tellWord = () => {}

/** The meeting as this computer has it, so many sentences after its beginning. */
function openMeeting(count: number): void {
  // The former root has to be unmounted first, because the new one is created on the same element.
  close()
  segments = Array.from({ length: count }, (_, index) => aSegment(index))
  const main = aMainProcess({
    answers: {
      // As over the port: none of the objects is known to the page.
      "recording.transcript": ({ from }: { readonly from: number }) => ({
        ok: true,
        value: structuredClone(segments.slice(from))
      })
    }
  })
  // The notice carries only the index of the last segment, 7999 of 8000, so the page can ask for
  // that one instead of the whole transcript.
  tellWord = () =>
    main.tell("recording.events", { _tag: "TranscriptChanged", from: segments.length - 1 })
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <RpcRuntimeProvider runtime={main.runtime}>
          <SivoKeybindingProvider>
            <div style={{ height: 700, overflow: "auto" }}>
              <LiveTranscript
                meetingId="long"
                speakerNames={{}}
                isLive
                isCutOff={false}
                onRenameSpeaker={() => {}}
              />
            </div>
          </SivoKeybindingProvider>
        </RpcRuntimeProvider>
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
}

/**
 * Needs at least one segment: after openMeeting(0) there is no last one to add to, and this
 * throws.
 */
function sayWord(word: string): void {
  const last = segments.at(-1)!
  segments[segments.length - 1] = { ...last, text: `${last.text} ${word}` }
  tellWord()
}

// Names in a module aren't global, and the benchmark calls these two by name from strings
// evaluated in the page.
Object.assign(window, { openMeeting, sayWord })
