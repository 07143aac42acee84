/*
 * Shows a page's text inside a sandbox frame and covers it with a skeleton until it can be seen.
 * The sandbox is loaded first and says when it is ready; then the theme and the text are posted to
 * it, and a short delay later the frame is revealed. A failed attempt is replaced by a message
 * with a retry button, which mounts a new attempt from the start.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  cn,
  SivoButton,
  SivoSkeleton,
  useSivoStableCallback
} from "../../base/design-system/index.ts"
import { GuestFrame, listenToFrame } from "../../base/framed-pages/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useHtmlSandbox } from "./HtmlSandboxProvider.tsx"

/** Until then a page may still draw its first lines. */
const PAGE_REVEAL_DELAY_MS = 150
const SANDBOX_READY_TIMEOUT_MS = 15_000

type FrameState =
  | "loading"
  /** The sandbox waits for the page. */
  | "proxy"
  | "sent"
  | "ready"
  | "failed"

export interface HtmlPageFrameProps {
  readonly title: string
  /** The whole text to show. Null while it is still made. */
  readonly page: string | null
  readonly theme: "light" | "dark" | null
}

/** A page that a stranger has written, at an origin where there is nothing to find. */
export function HtmlPageFrame(props: HtmlPageFrameProps) {
  const t = useTranslations("Bots.posted_pages")
  const [attempt, setAttempt] = useState(0)
  // Holds the number of the attempt that failed, not a flag. If attempt 0 fails, both are 0 and
  // the message shows; a retry makes `attempt` 1, they differ again, and the new key mounts a new
  // frame.
  const [failed, setFailed] = useState<number | null>(null)
  if (failed !== attempt) {
    return <OneAttempt key={attempt} {...props} onFailure={() => setFailed(attempt)} />
  }
  return (
    <div className="grid size-full place-content-center justify-items-center gap-2 p-4 text-center text-ui-sm text-muted">
      <p role="status">{t("failed")}</p>
      <SivoButton variant="secondary" size="xs" onClick={() => setAttempt(attempt + 1)}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}

interface OneAttemptProps extends HtmlPageFrameProps {
  readonly onFailure: () => void
}

function OneAttempt({ title, page, theme, onFailure }: OneAttemptProps) {
  const baseUrl = useHtmlSandbox()
  const frame = useRef<HTMLIFrameElement>(null)
  const sentPage = useRef<string | null>(null)
  const [state, setState] = useState<FrameState>("loading")
  const tellFailure = useSivoStableCallback(onFailure)

  useLayoutEffect(() => {
    const element = frame.current!
    const { origin } = new URL(baseUrl)
    const stop = listenToFrame({
      frame: element,
      origin,
      onMessage(data) {
        if (!isRecord(data) || data["method"] !== `${SANDBOX}proxy-ready`) return
        // A frame that was moved in the page begins anew.
        sentPage.current = null
        setState("proxy")
      },
      onFlood: () => setState("failed")
    })
    // Set after the listener is in place, or the sandbox's first message could be missed.
    element.src = baseUrl
    return stop
  }, [baseUrl])

  useLayoutEffect(() => {
    const target = frame.current?.contentWindow
    if (state === "loading" || state === "failed") return
    // A text that was already sent isn't sent again, so a change of theme alone posts nothing. A
    // new text goes out even from "ready", and the skeleton returns until it is drawn.
    if (!target || page === null || page === sentPage.current) return
    const { origin } = new URL(baseUrl)
    const send = (method: string, params: object): void =>
      target.postMessage({ jsonrpc: "2.0", method, params }, origin)
    // Goes ahead of the text, so that the theme is known when the page arrives.
    if (theme !== null) send("ui/notifications/host-context-changed", { theme })
    send(`${SANDBOX}resource-ready`, { html: page, sandbox: "allow-scripts" })
    sentPage.current = page
    setState("sent")
  }, [baseUrl, page, state, theme])

  useEffect(() => {
    if (state === "failed") tellFailure()
    // Only these two states run against the clock. In "proxy" the text may still be in the making,
    // and that may take as long as it needs.
    if (state !== "loading" && state !== "sent") return undefined
    const timer = setTimeout(
      () => setState(state === "sent" ? "ready" : "failed"),
      state === "sent" ? PAGE_REVEAL_DELAY_MS : SANDBOX_READY_TIMEOUT_MS
    )
    return () => clearTimeout(timer)
  }, [state, tellFailure])

  return (
    <div className="relative size-full" data-state={state}>
      <GuestFrame
        ref={frame}
        title={title}
        className={cn("block size-full border-0", state !== "ready" && "opacity-0")}
      />
      {state !== "ready" && <SivoSkeleton className="absolute inset-0 size-full rounded-none" />}
    </div>
  )
}

/**
 * Start of the names of both messages: `proxy-ready` comes in, `resource-ready` goes out.
 */
const SANDBOX = "ui/notifications/sandbox-"
