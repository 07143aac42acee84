/*
 * Shows the chat's open app beside the conversation, or over it when the window is narrow or the
 * user wants it large. While mounted it acts as the controller's display host, enters the chat as
 * the current context, and closes the app when the controller asks for it. Of the app, the
 * references and the canva, one stands open at a time. The running app lives in an element of its
 * own that is laid over an empty slot in the panel, so the panel can change its form around it.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react"
import { useReferenceWidth } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChatSidePanel,
  PanelSizeButton,
  SidePanelHeader,
  useFocusOfOpener
} from "../../../parts/side-panel/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { useReferencesPanel } from "../../message-parts/index.ts"
import { useOptionalCanvaContext } from "../../open-canvas/index.ts"
import {
  getMcpAppControllerPartKey,
  type McpAppControllerPart
} from "../controller/McpAppControllerPart.ts"
import {
  useMcpAppController,
  useMcpAppControllerState
} from "../controller/McpAppControllerProvider.tsx"
import { McpAppIcon } from "../services/McpAppIcon.tsx"
import { pinOver } from "../services/pinOver.ts"
import { McpAppProviders } from "../view/McpAppProviders.tsx"
import { McpAppView } from "../view/McpAppView.tsx"
import { useMcpAppDisplayName } from "../view/useMcpAppDisplayName.ts"

/** The app that is open beside the chat, if there is one. */
export function McpAppPanel() {
  const { chatId } = useTalkHost()
  // Without a chat there is no context to enter, so no host is attached either.
  if (chatId === null) return null
  return (
    <McpAppProviders contextId={chatId}>
      <OpenApp key={chatId} chatId={chatId} />
    </McpAppProviders>
  )
}

/**
 * Kept outside the component so that the object stays the same and a render does not attach it
 * again.
 */
const host = { canDisplay: ({ context }: McpAppControllerPart) => context.surface === "chat" }

function OpenApp({ chatId }: { readonly chatId: string }) {
  const controller = useMcpAppController()
  const { activeMcpAppInCurrentContext: active, requestedClose } = useMcpAppControllerState()
  useEffect(() => controller.attachMcpAppDisplayHost(host), [controller])
  useEffect(() => {
    const leave = controller.enterMcpAppContext({ surface: "chat", contextId: chatId })
    // Leaving comes first: a close requested after that keeps the stored entry, and the app can
    // come back with its chat.
    return () => {
      leave()
      controller.requestCloseMcpApp()
    }
  }, [controller, chatId])
  useEffect(() => {
    if (requestedClose) controller.closeMcpApp()
  }, [controller, requestedClose])
  useOnePanelAtATime()
  // The key gives another app a fresh panel, so size and measured elements do not carry over.
  return active && <AppPanel key={getMcpAppControllerPartKey(active)} part={active} />
}

/** An app comes back where nothing else stands by now. Whatever is opened takes the other one's place. */
function useOnePanelAtATime(): void {
  const controller = useMcpAppController()
  const { activeMcpAppInCurrentContext: active, incomingMcpAppInCurrentContext: incoming } =
    useMcpAppControllerState()
  const references = useReferencesPanel()
  const canva = useOptionalCanvaContext()
  const isOtherOpen = (references?.message ?? null) !== null || (canva?.openCanva ?? null) !== null
  // Lets the effects below read current values without depending on them. They should run when an
  // app arrives or opens, not on each change of the other panels.
  const latest = useRef({ references, canva, isOtherOpen })
  // Has no dependency list, so it runs after every render, and as a layout effect it comes before
  // the effects that read the ref.
  useLayoutEffect(() => {
    latest.current = { references, canva, isOtherOpen }
  })
  // Decided once for each incoming app. If something else is open, the app is dismissed and does
  // not wait for that to close.
  useEffect(() => {
    if (!incoming) return
    if (latest.current.isOtherOpen) controller.dismissIncomingMcpApp()
    else controller.acceptIncomingMcpApp()
  }, [controller, incoming])
  const isOpen = active !== null
  // Runs when the panel goes from closed to open. Another app opened in its place leaves `isOpen`
  // true, and the others are closed by then.
  useEffect(() => {
    if (!isOpen) return
    latest.current.references?.setMessage(null)
    latest.current.canva?.setOpenCanva(null)
  }, [isOpen])
  // The opposite case: something else opened while an app was there. If the app is the one that
  // opens, `isOtherOpen` was true before and does not trigger this; the effect above turns it
  // false.
  useEffect(() => {
    if (isOtherOpen) controller.closeMcpApp()
  }, [controller, isOtherOpen])
}

/** In pixels. Where the window is narrower, an app covers the chat. */
const MIN_ROOM_FOR_BOTH = 680

function AppPanel({ part }: { readonly part: McpAppControllerPart }) {
  const t = useTranslations("Chat.mcp_app")
  const { closeMcpApp } = useMcpAppController()
  const name = useMcpAppDisplayName(part)
  const [mode, setMode] = useState<"responsive" | "fullscreen">("responsive")
  // Both elements are state and not refs, because replacing one has to cause a render and pin the
  // app anew.
  const [slot, setSlot] = useState<HTMLElement | null>(null)
  const [app, setApp] = useState<HTMLElement | null>(null)
  const isFullScreen = mode === "fullscreen"
  // Until the app's element is there to be measured, the room counts as unlimited and the panel
  // starts out at the side.
  const room = useReferenceWidth(app?.parentElement) ?? Number.POSITIVE_INFINITY
  const hasRoomForBoth = room >= MIN_ROOM_FOR_BOTH
  // At 679 pixels the app covers the chat in either mode; from 680 on, only in full screen.
  const coversChat = isFullScreen || !hasRoomForBoth
  useLayoutEffect(() => (slot && app ? pinOver(app, slot) : undefined), [slot, app])
  useFocusOfOpener()
  useEffect(() => {
    if (!isFullScreen) return undefined
    const leave = (event: KeyboardEvent): void => {
      if (event.key !== "Escape") return
      event.stopPropagation()
      event.preventDefault()
      setMode("responsive")
    }
    // Listens in the capture phase, so that Escape leaves full screen before handlers further in
    // get the key and close something themselves.
    document.addEventListener("keydown", leave, { capture: true })
    return () => document.removeEventListener("keydown", leave, { capture: true })
  }, [isFullScreen])

  const content = (
    <>
      <SidePanelHeader
        title={name}
        icon={<McpAppIcon name={name} src={part.toolCall.icon} />}
        closeLabel={t("close")}
        onClose={closeMcpApp}
      >
        {hasRoomForBoth && (
          <PanelSizeButton
            size="xs"
            isLarge={isFullScreen}
            onChange={(isLarge) => setMode(isLarge ? "fullscreen" : "responsive")}
          />
        )}
      </SidePanelHeader>
      <div ref={setSlot} className="min-h-0 flex-1" />
    </>
  )
  // Switching between the two frames mounts a new slot, but the app's element keeps its position
  // after them in the fragment. React therefore leaves it mounted, and the app does not start
  // over.
  return (
    <>
      {coversChat ? (
        <aside aria-label={name} className="absolute inset-0 z-dock flex flex-col bg-default">
          {content}
        </aside>
      ) : (
        <ChatSidePanel label={name}>{content}</ChatSidePanel>
      )}
      {/* Stands over its place, and keeps running while that changes. */}
      <div ref={setApp} className="fixed z-dock">
        <McpAppView
          part={part}
          name={name}
          displayMode="fullscreen"
          onCloseRequest={closeMcpApp}
          onMessage={() => {
            // With room for both, the app steps back to the side and the answer can be read next
            // to it.
            if (hasRoomForBoth) setMode("responsive")
            // In its answer it leaves the message field free.
            else setTimeout(closeMcpApp)
          }}
          onDisplayModeRequest={(next) => {
            // Any request but "inline" gets the answer "fullscreen", the display mode that the
            // view has already. The panel's own size stays as it is.
            if (next !== "inline") return "fullscreen"
            // The timeout lets the answer be returned first; closing at once would take the view
            // away in the middle of the app's request.
            setTimeout(closeMcpApp)
            return "inline"
          }}
        />
      </div>
    </>
  )
}
