/*
 * Shows a bot's live browser or its terminal, and lets the user take over the browser and give it
 * back. BotScreens decides whether the section is there at all, which of the two is chosen, and
 * answers requests to bring the browser into view. Browser joins the live connection, the driver
 * and any waiting ask into one view model, from which title, button and cover follow. Deadlines
 * from the server are moved to this device's clock before they are compared with its time.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { LEAVE_LIVE_PAGE_KEYS } from "#shared/service/bots/livePages.ts"
import { cn, SivoBadge, SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNowRefreshedAt, watchForWake } from "../../../base/wake/index.ts"
import { BreathingDot } from "../../../bots/asks/index.ts"
import { isWaitingAsk } from "../../../bots/faces/index.ts"
import { useBrowserViewRequest } from "../../../panels/browser/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { BotTerminal } from "./BotTerminal.tsx"
import {
  isBrowserSegmentShown,
  isTicketLive,
  toBrowserViewModel,
  toComputerScreen,
  type BrowserFailure,
  type BrowserScreen,
  type ComputerScreen
} from "./browserScreen.ts"
import { LiveFrame } from "./LiveFrame.tsx"
import { useLiveView } from "./useLiveView.ts"
import { useTakeOver } from "./useTakeOver.ts"

const nobody: BrowserDriver = { kind: "nobody" }

interface BotScreensProps {
  /** Nobody watches what can't be seen. */
  readonly isVisible: boolean
  /** They are what somebody has come for, and not one thing of many. */
  readonly isOwnPage?: boolean
}

/** A bot's browser and terminal: watch, take over, give back. */
export function BotScreens({ isVisible, isOwnPage = false }: BotScreensProps) {
  const t = useTranslations("Bots.browser")
  const { botId, state } = useBotPageHost()
  const place = useRef<HTMLElement>(null)
  const { request, settle } = useBrowserViewRequest(botId)
  const [shown, setShown] = useState<"browser" | "terminal">("browser")
  // An effect event, so the effect below can call it without listing it as a dependency and reruns
  // just for request and isVisible.
  const showBrowser = useEffectEvent(() => {
    setShown("browser")
    place.current?.scrollIntoView({ block: "nearest" })
    // The next key leads to "Take over".
    place.current?.querySelector<HTMLElement>("[data-live-view]")?.focus({ preventScroll: true })
    // Settled last, once the browser has been chosen and scrolled to. Settling sooner would mark
    // the request as done before it was served.
    settle()
  })
  useEffect(() => {
    // A request that arrives while the section can't be seen isn't lost: the effect runs again
    // when isVisible turns true.
    if (!request || !isVisible) return undefined
    const timer = setTimeout(showBrowser)
    // Drops the pending call if the request or the visibility changes before the timer fires.
    return () => clearTimeout(timer)
  }, [request, isVisible])
  const browser = state.browser?.state ?? null
  // Remembers that the section has been there once, which isBrowserSegmentShown takes into account
  // from then on.
  const [hasShown, setHasShown] = useState(false)
  // Whoever comes for them reads there why they are missing.
  const isShown =
    isOwnPage || isBrowserSegmentShown({ state: browser, hasShown, isNeeded: request !== null })
  // Setting state during render makes React render again at once. The check of hasShown keeps that
  // from going round forever.
  if (isShown && !hasShown) setHasShown(true)
  // Has to stay below the hooks, which must run in the same order whether or not the section is
  // shown.
  if (!isShown) return null
  return (
    <section ref={place} aria-label={t("browser")} className="grid grid-cols-1 gap-2">
      <div className="flex items-center gap-1">
        {(["browser", "terminal"] as const).map((screen) => (
          <SivoButton
            key={screen}
            variant="ghost"
            size="sm"
            aria-pressed={shown === screen}
            onClick={() => setShown(screen)}
          >
            {t(screen)}
            {screen === "browser" && browser === "running" && <BrowserLiveDot />}
          </SivoButton>
        ))}
      </div>
      {shown === "browser" ? (
        <Browser isVisible={isVisible} isOwnPage={isOwnPage} />
      ) : (
        <BotTerminal />
      )}
    </section>
  )
}

function BrowserLiveDot() {
  const t = useTranslations("Bots.browser")
  return <BreathingDot role="img" aria-label={t("live")} className="ms-1.5 inline-block" />
}

/**
 * Mounted just while the browser is the chosen screen. A switch to the terminal unmounts it, and
 * its live view and take-over state start afresh on return.
 */
function Browser({ isVisible, isOwnPage }: Required<BotScreensProps>) {
  const t = useTranslations("Bots.browser")
  const { botId, state } = useBotPageHost()
  const bot = state.botName
  const { live, clockLead, connect, hear } = useLiveView(botId, isVisible)
  // Memoized so that useTakeOver gets the same object until the driver or the clock's lead
  // changes.
  const server = useMemo(
    () => byOwnClock(state.browser?.driver ?? nobody, clockLead),
    [state.browser?.driver, clockLead]
  )
  const { driver, step, problem, takeOver, giveBack } = useTakeOver(botId, server)
  // Null when nobody drives, as there is then no deadline at which the time would need a refresh.
  const until = driver.kind === "nobody" ? null : new Date(driver.until)
  const now = useNowRefreshedAt(until, watchForWake).getTime()
  // The ask, the view model and the ticket check all use this one now, so they can't disagree
  // within a render about what has run out.
  const ask = waitingAskOf(state.inbox, now)
  // The driver comes from useTakeOver and not straight from the state, so the bar follows the
  // user's own steps.
  const model = toBrowserViewModel({
    panel: { state: state.browser?.state ?? null, driver },
    live,
    now,
    isWaiting: ask !== null
  })
  const { bar } = model
  // The finer computer screen is used on the bot's own page alone, and there just while online and
  // signed in. In all other cases the view model's plain kind stands, which covers being offline
  // or signed out.
  const screen: ShownScreen =
    isOwnPage && live.isOnline && !live.isSignedOut
      ? toComputerScreen({
          ...live,
          isUnavailable: state.browser?.state === "unavailable",
          isTicketLive: isTicketLive(live.ticket, now),
          isDriving: model.driver.kind === "you"
        })
      : { kind: model.screen }
  const isGivingBack = step.kind === "giving_back"
  // A failed give back takes away the "watching" title even if the picture is still there.
  const isAtWork = problem !== "give_back_failed" && screensAtWork.has(screen.kind)
  const words = ask && waitingWords(ask, bot, t)
  const ownTitle = isAtWork ? "watching" : "browser"
  // The calm title is the last choice. Driving comes first, then the title of a waiting ask, then
  // "elsewhere", then "watching" or "browser". The waiting chip, when the model has one, replaces
  // them all.
  const calmTitle = model.driver.kind === "elsewhere" ? "elsewhere" : ownTitle
  return (
    <div
      data-live-view
      tabIndex={-1}
      className={cn(
        "overflow-hidden rounded-card-md border border-default outline-none focus-visible:ring-2",
        bar.tone === "driving" && "border-focus",
        bar.tone === "waiting" && "border-(--text-warning)"
      )}
    >
      <div className="flex min-h-11 items-center gap-2 border-b border-default px-3 py-1.5 text-ui-sm">
        <div className="grid min-w-0 flex-1">
          {model.hasWaitingChip ? (
            <SivoBadge color="yellow" className="justify-self-start">
              {words?.title}
            </SivoBadge>
          ) : (
            <span className="truncate font-medium">
              {bar.tone === "driving" ? t("driving") : (words?.title ?? t(calmTitle, { bot }))}
            </span>
          )}
          {(words || bar.tone === "driving") && (
            <span className="text-ui-xs wrap-anywhere text-subtle">
              {bar.tone === "driving"
                ? t("leave_hint", { keys: LEAVE_LIVE_PAGE_KEYS })
                : words?.line}
            </span>
          )}
        </div>
        {bar.action && (
          <SivoButton
            size="sm"
            variant={bar.action === "give_back" || ask ? "primary" : "secondary"}
            isLoading={isGivingBack || step.kind === "requesting"}
            onClick={() => void (bar.action === "give_back" ? giveBack() : takeOver())}
          >
            {t(isGivingBack ? "give_back" : bar.action)}
          </SivoButton>
        )}
      </div>
      {problem && (
        <p role="alert" className="px-3 py-1.5 text-ui-xs text-danger">
          {t(problem, { bot })}
        </p>
      )}
      <div className="relative aspect-4/3">
        {live.url !== null && <LiveFrame title={t("browser")} url={live.url} onMessage={hear} />}
        <ScreenCover screen={screen} bot={bot} onConnect={() => void connect()} />
      </div>
    </div>
  )
}

/**
 * Either a screen with its details, such as the failure behind "failed", or a bare kind from the
 * view model.
 */
type ShownScreen = ComputerScreen | { readonly kind: BrowserScreen }

/** All others say why there is no picture. */
const screensAtWork: ReadonlySet<ShownScreen["kind"]> = new Set([
  "driving",
  "watching",
  "starting",
  "connecting"
])

interface ScreenCoverProps {
  readonly screen: ShownScreen
  readonly bot: string
  readonly onConnect: () => void
}

/** Stands where there is no picture, and says why. */
function ScreenCover({ screen, bot, onConnect }: ScreenCoverProps) {
  const t = useTranslations("Bots.browser")
  const { kind } = screen
  // Nothing is drawn over the frame here. Every other kind covers it completely, even if the frame
  // is still mounted below.
  if (kind === "driving" || kind === "watching") return null
  return (
    <div className="absolute inset-0 grid place-content-center justify-items-center gap-3 bg-default p-4 text-center text-ui-sm text-muted">
      {kind === "starting" || kind === "connecting" ? (
        <SivoLoader aria-label={t(`screens.${kind}`)} />
      ) : (
        <>
          <p>
            {kind === "failed" ? t(failureKeys[screen.failure], { bot }) : t(`screens.${kind}`)}
          </p>
          {kind !== "offline" && (
            <SivoButton variant="secondary" onClick={onConnect}>
              {t("try_again")}
            </SivoButton>
          )}
        </>
      )}
    </div>
  )
}

/**
 * "view_failed" and "failed" share their words. The satisfies clause makes a BrowserFailure
 * without words a type error, and as const keeps the keys literal for t.
 */
const failureKeys = {
  view_failed: "screens.view_failed",
  start_failed: "screens.start_failed",
  not_set_up: "terminals.not_set_up",
  unavailable: "screens.unavailable",
  busy: "busy",
  failed: "screens.view_failed"
} as const satisfies Readonly<Record<BrowserFailure, string>>

/**
 * An until of 10000 with a lead of 2000 becomes 12000, and a negative lead moves it earlier.
 * "nobody" has no deadline and passes through as it is.
 */
const byOwnClock = (driver: BrowserDriver, lead: number): BrowserDriver =>
  driver.kind === "nobody" ? driver : { ...driver, until: driver.until + lead }

/**
 * Derived from the question item, so it follows any change to that record.
 */
type ComputerAsk = NonNullable<Extract<InboxItem, { kind: "question" }>["computerAsk"]>

/** The bot has stopped until its user has been there. */
function waitingAskOf(inbox: readonly InboxItem[], now: number): ComputerAsk | null {
  // With several waiting asks the last one in the inbox wins. Questions without a computerAsk are
  // passed over.
  const asked = inbox.findLast(
    (item) => item.kind === "question" && item.computerAsk != null && isWaitingAsk(item, now)
  )
  // The kind is checked again for the compiler, because the callback above doesn't narrow the type
  // of what it finds.
  return asked?.kind === "question" ? (asked.computerAsk ?? null) : null
}

function waitingWords(
  { reason, site }: ComputerAsk,
  chonkName: string,
  t: ReturnType<typeof useTranslations<"Bots.browser">>
): { readonly title: string; readonly line: string } {
  // Signing in has a title of its own. The other reasons share the "waiting" title and differ in
  // their line.
  if (reason === "sign_in") {
    return {
      title: t("waiting_sign_in"),
      line:
        site === null
          ? t("wants_sign_in_no_site", { bot: chonkName })
          : t("wants_sign_in", { bot: chonkName, site })
    }
  }
  const title = t("waiting", { bot: chonkName })
  // Any reason besides these two gets the general line, which leaves out the site even when it is
  // known.
  if (reason !== "captcha" && reason !== "verify") {
    return { title, line: t("paused_for_you", { bot: chonkName }) }
  }
  // A captcha or a verification remains. The site is named when there is one, and null picks
  // wording that does without it.
  return {
    title,
    line:
      site === null
        ? t("wants_check_no_site", { bot: chonkName })
        : t("wants_check", { bot: chonkName, site })
  }
}
