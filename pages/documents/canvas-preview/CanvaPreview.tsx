/*
 * Shows a canvas in a frame filled by a renderer, along with what stands there while it starts,
 * when it is late or over, and when the document has a problem. CanvaPreview looks up the
 * addresses, FramedCanva counts the attempts, and OneAttempt hands the canvas to
 * useCanvaPreviewToggle and renders by the status and problem it gets back. A retry is a new count
 * and so a new key, which makes React discard the old frame and the hook's state.
 */
import { useMemo, useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { cn, SivoButton, SivoSkeleton, toast } from "../../base/design-system/index.ts"
import { GuestFrame } from "../../base/framed-pages/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useClientEnv } from "../../service/account/index.ts"
import {
  CanvaPreviewLoaderContent,
  CanvaPreviewLoaderHeader,
  CanvaPreviewLoaderLabel,
  CanvaPreviewLoaderRoot
} from "./CanvaPreviewLoader.tsx"
import type { RenderProblem } from "./messages.ts"
import { findRendererAddresses } from "./rendererAddresses.ts"
import { useCanvaPreviewToggle } from "./useCanvaPreviewToggle.ts"

export interface CanvaPreviewProps {
  readonly canvas: CanvasRecord
  /** Asks before it opens anything: a program may have written the address. */
  readonly onOpenLink: (url: URL) => void
  readonly className?: string | undefined
}

/** A program, a page or a drawing as what it is. It takes the size of what is around it. */
export function CanvaPreview(props: CanvaPreviewProps) {
  const named = useClientEnv("WEB_CANVAS_URL")
  // Keeps the same array between renders while the setting is unchanged, as FramedCanva's
  // addresses require.
  const addresses = useMemo(() => findRendererAddresses(named), [named])
  return <FramedCanva {...props} addresses={addresses} />
}

export interface FramedCanvaProps extends CanvaPreviewProps {
  /** Where it may be drawn. Always the same list. */
  readonly addresses: readonly string[]
}

export function FramedCanva(props: FramedCanvaProps) {
  const t = useTranslations("Chat.canvas.preview")
  const [attempt, setAttempt] = useState(0)
  // Without an address there is nothing to load or retry, so the hook and the frame are not
  // mounted at all.
  if (props.addresses.length === 0) {
    return <p className="m-auto p-4 text-center text-ui-sm text-muted">{t("unavailable")}</p>
  }
  // Calls from the same render all set the same number, so a click and an outdated renderer
  // together start one new attempt, not two.
  return <OneAttempt key={attempt} {...props} onRetry={() => setAttempt(attempt + 1)} />
}

function OneAttempt({
  canvas,
  addresses,
  className,
  onOpenLink,
  onRetry
}: FramedCanvaProps & { readonly onRetry: () => void }) {
  const t = useTranslations("Chat.canvas.preview")
  // The returned frame is the ref for GuestFrame below, which ties the hook to the element. An
  // outdated renderer takes the same way as the retry button, but without asking.
  const { frame, status, problem } = useCanvaPreviewToggle(canvas, addresses, {
    onLink: onOpenLink,
    onRefusal: (wish) => void toast.info(t(`refused.${wish}`)),
    onOutdated: onRetry
  })
  // Both offer a retry, but differ for the frame: a late one stays mounted, since it may still
  // come, while an ended one is removed.
  const isOver = status === "late" || status === "ended"
  // Until the status is "shown" the frame is only transparent, because it has to be in the page to
  // load. The starting and retry layers lie over it, whereas a problem takes its own room below.
  return (
    <div className={cn("relative flex size-full min-h-0 flex-col", className)}>
      {status !== "ended" && (
        <GuestFrame
          ref={frame}
          title={canvas.title ? t("title", { title: canvas.title }) : t("untitled")}
          // Documents are made for white paper.
          data-theme="light"
          className={cn(
            "block min-h-0 w-full flex-1 border-0 bg-default",
            status !== "shown" && "opacity-0"
          )}
        />
      )}
      {status === "starting" && <StartingPreview label={t("starting")} />}
      {isOver && (
        <div className="absolute inset-0 flex flex-col items-center justify-center gap-2 p-4 text-center text-ui-sm text-muted">
          <span role="status">{t(status === "late" ? "not_started" : "stopped")}</span>
          <SivoButton variant="secondary" size="xs" onClick={onRetry}>
            {t(status === "late" ? "try_again" : "start_again")}
          </SivoButton>
        </div>
      )}
      {problem && !isOver && <Problem problem={problem} />}
    </div>
  )
}

/**
 * The label is given twice, as the name of the status region and as its visible text.
 */
const StartingPreview = ({ label }: { readonly label: string }) => (
  <CanvaPreviewLoaderRoot aria-label={label} className="absolute inset-0 gap-3 p-4">
    <CanvaPreviewLoaderHeader />
    <CanvaPreviewLoaderContent className="flex flex-col gap-3">
      {["w-1/2", "w-full", "w-5/6", "w-full", "w-2/3", "w-full"].map((width, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- they never change
        <SivoSkeleton key={index} className={cn("h-8 shrink-0", width)} />
      ))}
    </CanvaPreviewLoaderContent>
    <CanvaPreviewLoaderLabel>{label}</CanvaPreviewLoaderLabel>
  </CanvaPreviewLoaderRoot>
)

/** Below what is shown, so that it covers nothing of it. */
function Problem({ problem }: { readonly problem: RenderProblem }) {
  const t = useTranslations("Chat.canvas.preview")
  // A problem of an unknown type carries no place, so both values stay undefined for it.
  const { file, line } = problem.kind === "unknown-type" ? {} : problem
  const place =
    line === undefined
      ? file
      : file === undefined
        ? t("line", { line })
        : t("file_line", { file, line })
  // The height is capped at a third and scrolls, so a long message leaves room for the document.
  return (
    <div
      role="alert"
      className="max-h-1/3 shrink-0 overflow-auto border-t border-default p-3 text-ui-sm wrap-anywhere"
    >
      {place !== undefined && <strong className="block font-medium">{place}</strong>}
      <ProblemText problem={problem} />
    </div>
  )
}

function ProblemText({ problem }: { readonly problem: RenderProblem }) {
  const t = useTranslations("Chat.canvas.preview")
  // The message is not translated, so it keeps its left-to-right direction even in a right-to-left
  // interface.
  if (problem.kind === "error") return <span dir="ltr">{problem.message}</span>
  if (problem.kind === "missing-file") return t("missing_file", { name: problem.name })
  if (problem.kind === "missing-package") return t("missing_package", { name: problem.name })
  // Reached by whatever kind the lines above have not handled.
  return t("unknown_type")
}
