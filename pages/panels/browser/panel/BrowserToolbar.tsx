/*
 * Shows the controls of one page and sends what they ask for as commands that carry the tab's
 * instance id. Nothing is changed locally: which buttons work, whether reload reads as stop, and
 * the zoom percentage all come from the state passed in. Finding and opening outside are left to
 * the parent through callbacks, and the address field comes in as children. CSS order moves two
 * buttons to the visual end while their place in the document, and so in the tab order, stays as
 * written.
 */
import type { MouseEvent, ReactNode } from "react"
import { browserModule, type BrowserState } from "#shared/desktop/modules/index.ts"
import {
  IconArrowLeft,
  IconArrowRight,
  IconArrowRotateClockwise,
  IconDots,
  IconExternalLink,
  IconXmark,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { usePageIcon } from "./usePageIcon.ts"

export interface BrowserToolbarProps {
  readonly state: BrowserState
  readonly onFind: () => void
  /**
   * Gets the click event itself, which BrowserPanel hands on together with the current address.
   */
  readonly onOpenOutside: (event: MouseEvent<HTMLElement>) => void
  /** The address field. */
  readonly children: ReactNode
}

export function BrowserToolbar({ state, onFind, onOpenOutside, children }: BrowserToolbarProps) {
  const { id: instanceId } = usePanel()
  const { rpc, t } = useOskaModule(browserModule)
  const { url, isLoading, canGoBack, canGoForward, zoomPercent, agentActivity } = state
  const isBlank = url === "about:blank"
  // Null leaves the image out. The address of the icon is also the key of the image, so a new icon
  // gets a new element. Otherwise the hidden flag that a failed load sets would stay on and hide
  // the next icon too.
  const icon = usePageIcon(state)
  // Takes the step first and returns the click handler, so steer("back") in the markup sends
  // nothing until the click. The catch keeps a rejected command from becoming an unhandled
  // rejection. The buttons change only when a new state arrives.
  const steer = (step: "back" | "forward" | "reload" | "stop") => () =>
    void rpc.command("Steer", { instanceId, step }).catch(() => {})
  // Built like steer. The menu passes 1 to zoom in, -1 to zoom out and 0 for the reset entry,
  // whose label shows the current percentage.
  const zoom = (steps: number) => () =>
    void rpc.command("Zoom", { instanceId, steps }).catch(() => {})

  return (
    <div className="flex h-10 shrink-0 items-center gap-1 border-b border-default px-2">
      {/* First for who cannot see the page: Oska shows a picture of it, and a screen reader finds nothing there. */}
      <ToolbarButton
        icon={IconExternalLink}
        aria-label={t("open_outside")}
        isDisabled={isBlank}
        onClick={onOpenOutside}
        className="order-1"
      />
      <ToolbarButton
        icon={IconArrowLeft}
        aria-label={t("back")}
        isDisabled={!canGoBack}
        onClick={steer("back")}
      />
      <ToolbarButton
        icon={IconArrowRight}
        aria-label={t("forward")}
        isDisabled={!canGoForward}
        onClick={steer("forward")}
      />
      <ToolbarButton
        icon={isLoading ? IconXmark : IconArrowRotateClockwise}
        aria-label={t(isLoading ? "stop" : "reload")}
        isDisabled={isBlank}
        onClick={steer(isLoading ? "stop" : "reload")}
      />
      {icon !== null && (
        <img
          key={icon}
          src={icon}
          alt=""
          width={16}
          height={16}
          className="size-4 shrink-0"
          onError={({ currentTarget }) => void (currentTarget.hidden = true)}
        />
      )}
      <div className="group/address relative flex min-w-0 flex-1">
        {children}
        {/* Over the end of the address, which keeps its width while the agent acts. */}
        <span
          role="status"
          className="pointer-events-none absolute inset-y-px end-px flex max-w-1/2 items-center rounded-control bg-card text-ui-xs text-subtle group-focus-within/address:opacity-0"
        >
          {agentActivity && (
            <span className="truncate px-2">{t(`agent_${agentActivity.action}`)}</span>
          )}
        </span>
      </div>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <ToolbarButton
            icon={IconDots}
            aria-label={t("more")}
            isDisabled={isBlank}
            className="order-2"
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <SivoDropdownMenuItem onClick={onFind}>{t("find")}</SivoDropdownMenuItem>
          <SivoDropdownMenuSeparator />
          <SivoDropdownMenuItem onClick={zoom(1)}>{t("zoom_in")}</SivoDropdownMenuItem>
          <SivoDropdownMenuItem onClick={zoom(-1)}>{t("zoom_out")}</SivoDropdownMenuItem>
          <SivoDropdownMenuItem onClick={zoom(0)}>
            {t("zoom_reset", { percent: zoomPercent })}
          </SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}

/**
 * The props are spread last, so a caller can override the defaults. The spread also matters for
 * the menu's button: its trigger uses asChild and hands over its own handlers and attributes as
 * props, which have to reach the real button.
 */
function ToolbarButton(props: SivoButtonProps) {
  return <SivoButton size="xs" variant="ghost" mode="icon-only" {...props} />
}
