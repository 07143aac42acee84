/*
 * Shows a background process: its command, state and stop button on top, its output below. The
 * header finds the process in the session state, while the output comes from a ProcessOutput that
 * is followed in an effect and read as an external store. Its text goes through readOutputText
 * into latestText, and from there into the state that is drawn, which may lag behind while
 * somebody reads further up. The two halves are independent, so output can be shown without a
 * header.
 */
import { useEffect, useMemo, useState, useSyncExternalStore } from "react"
import {
  IconMediaStop,
  LoadFailure,
  SivoAnsiText,
  SivoButton,
  SivoLoaderCentered,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { useCodeSession } from "../../session/index.ts"
import { ProcessOutput } from "./ProcessOutput.ts"
import { ProcessState } from "./ProcessState.tsx"
import { readOutputText } from "./readOutputText.ts"
import {
  useStopBackgroundProcess,
  useStoppingBackgroundProcessIds
} from "./stopBackgroundProcess.ts"

interface BackgroundProcessPanelProps {
  readonly processId: string
}

/** A command that goes on beside the conversation: what it prints, and the way to end it. */
export function BackgroundProcessPanel({ processId }: BackgroundProcessPanelProps) {
  const { sessionId } = useCodeSession()
  return (
    <div className="flex size-full flex-col">
      <Header processId={processId} />
      <Output key={sessionId + processId} sessionId={sessionId} processId={processId} />
    </div>
  )
}

function Header({ processId }: BackgroundProcessPanelProps) {
  const t = useTranslations("Code.session.background_processes")
  const { sessionId, state } = useCodeSession()
  const { mutate: stop } = useStopBackgroundProcess()
  // The process can still have the status "running" while a stop is under way. The button is
  // disabled for that time, so a second click sends nothing.
  const isStopping = useStoppingBackgroundProcessIds().has(processId)
  const process = state?.backgroundProcesses.find((process) => process.processId === processId)
  if (!process) return null
  return (
    <header className="flex shrink-0 items-center gap-3 border-b border-default px-4 py-2">
      <div className="min-w-0 flex-1">
        <p dir="ltr" title={process.command} className="truncate font-mono text-code rtl:text-end">
          {process.command}
        </p>
        <p className="text-ui-xs text-muted">
          <ProcessState process={process} isStopping={isStopping} />
        </p>
      </div>
      {process.status === "running" && (
        <SivoButton
          variant="secondary"
          size="sm"
          icon={IconMediaStop}
          disabled={isStopping}
          onClick={() => stop({ sessionId, processId })}
        >
          {t("stop")}
        </SivoButton>
      )}
    </header>
  )
}

interface OutputProps extends BackgroundProcessPanelProps {
  readonly sessionId: string
}

function Output({ sessionId, processId }: OutputProps) {
  const t = useTranslations("Code.session.background_processes")
  const client = useCodeTRPCClient()
  // Made once per mount, so it does not follow a change of props. The panel's key, made of both
  // ids, mounts a new Output for another session or process, and the text and scroll state start
  // afresh with it.
  const [source] = useState(() => new ProcessOutput({ sessionId, processId }))
  // What follow returns becomes the cleanup of the effect, run on unmount and before another
  // client is followed.
  useEffect(() => source.follow(client), [source, client])
  // Both functions are passed without their object, so they must not depend on being called as its
  // methods. getSnapshot has to return the same object until something changes, or React would
  // keep rendering.
  const { output, stream } = useSyncExternalStore(source.subscribe, source.getSnapshot)
  const latestText = useMemo(() => readOutputText(output), [output])
  // In a reversed column scrollTop is 0 at the end and negative above it. The margin of one pixel
  // absorbs fractions: -0.5 still counts as the end, -40 as scrolled up.
  const [isScrolledUp, setIsScrolledUp] = useState(false)
  const [text, setText] = useState(latestText)
  // What somebody reads stays in its place, also where it is no longer held.
  const isMoved = isScrolledUp && !latestText.startsWith(text)
  // Set during render, so React renders again with the new text at once, and the equality check
  // ends the loop. For a reader who has scrolled up over "a b", the text "a b c" is taken, since
  // it only adds to the end. "b c", which has lost its beginning, is held back until the reader
  // returns to the end.
  if (text !== latestText && !isMoved) setText(latestText)
  // A stream that fails while loading must get past this line, or the loader would stay and the
  // retry below would never appear.
  if (output.status === "loading" && stream !== "error") return <SivoLoaderCentered />
  return (
    <>
      {/* The last line stays in sight, unless the user has scrolled up. */}
      <div
        role="log"
        aria-label={t("output")}
        // Scrolls by the arrow keys.
        tabIndex={0}
        data-panel-focus=""
        // It scrolls from its end, which is 0.
        onScroll={({ currentTarget }) => setIsScrolledUp(currentTarget.scrollTop < -1)}
        className="flex min-h-0 flex-1 flex-col-reverse overflow-auto outline-none"
      >
        <div className="mb-auto p-4">
          {output.status === "available" &&
            (output.truncatedBefore || output.rendererTruncatedBefore) && (
              <Note>{t("earlier_left_out")}</Note>
            )}
          {text !== "" && <SivoAnsiText text={text} />}
          {output.status === "unavailable" && <Note>{t("output_gone")}</Note>}
          {output.status === "available" && text === "" && <Note>{t("no_output")}</Note>}
        </div>
      </div>
      {stream === "error" && (
        <LoadFailure
          text={t("output_failed")}
          onRetry={() => source.retry()}
          className="border-t border-default px-4 py-2"
        />
      )}
    </>
  )
}

const Note = ({ children }: { readonly children: string }) => (
  <SivoTypographyP role="status" size="sm" variant="muted">
    {children}
  </SivoTypographyP>
)
