/*
 * Draws the button that starts, pauses and resumes the reading of an answer, and two more controls
 * while it is read. The buttons of all answers share pageReadAloud, and each answer picks out only
 * the state that fits its id and version. A click changes that shared state, and the subscription
 * draws the buttons anew, so starting one answer brings the button of another back to its start.
 */
import { useLayoutEffect, useRef, useSyncExternalStore, type RefObject } from "react"
import { withoutThoughts, type ChatMessage } from "#shared/records/chat/index.ts"
import {
  IconMediaPause,
  IconMediaPlay,
  IconMediaStop,
  IconSpeaker,
  SivoButton,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MessageAction } from "../bar/MessageAction.tsx"
import { pageReadAloud } from "./pageReadAloud.ts"

/** Reads an answer aloud. While it does, there is all that it takes to follow. */
export function ReadAloudAction({ message }: { readonly message: ChatMessage }) {
  const t = useTranslations("Chat.read_aloud")
  const mainButton = useRef<HTMLElement>(null)
  const { chatId, id, version, contentChunks } = message
  // The snapshot is the stored state object itself or null, so it stays identical between changes.
  // Answers that are not read keep getting null and are not drawn again.
  const state = useSyncExternalStore(pageReadAloud.subscribe, () => {
    const state = pageReadAloud.getState()
    return state?.message.id === id && state.message.version === version ? state : null
  })
  // Tools and documents have no voice.
  const hasWords = withoutThoughts(contentChunks ?? []).some(
    (chunk) => chunk.type === "text" && /\S/.test(chunk.text)
  )
  // Stands below the hooks, which have to run in the same order at each render.
  if (!hasWords) return null
  const { icon, label, onClick } = !state
    ? {
        icon: IconSpeaker,
        label: t("start"),
        onClick: () => pageReadAloud.start({ chatId, id, version }, () => toast.error(t("failed")))
      }
    : state.status === "paused"
      ? { icon: IconMediaPlay, label: t("resume"), onClick: () => pageReadAloud.resume() }
      : { icon: IconMediaPause, label: t("pause"), onClick: () => pageReadAloud.pause() }
  return (
    <>
      {/* One button for all of it: it keeps the focus. */}
      <MessageAction
        ref={mainButton}
        icon={icon}
        label={label}
        isLoading={state?.status === "loading"}
        onClick={onClick}
      />
      {state && <MoreControls speed={state.speed} mainButton={mainButton} />}
    </>
  )
}

const SPEEDS = [1, 1.25, 1.5, 2]

interface MoreControlsProps {
  readonly speed: number
  /** Has the focus when these have gone with it. */
  readonly mainButton: RefObject<HTMLElement | null>
}

function MoreControls({ speed, mainButton }: MoreControlsProps) {
  const t = useTranslations("Chat.read_aloud")
  const controls = useRef<HTMLSpanElement>(null)
  // The cleanup of a layout effect runs before the elements leave the page, so the focus can still
  // be found within them. In an ordinary effect it could already be lost.
  useLayoutEffect(() => {
    // Both elements are taken now, since the refs may be empty by the time of the cleanup.
    const element = controls.current
    const main = mainButton.current
    return () => {
      if (element?.contains(document.activeElement)) main?.focus()
    }
  }, [mainButton])
  // Goes round: after 2, at index 3, (3 + 1) % 4 gives 0 and so 1. A speed that is not in the list
  // has index -1 and leads to 1 as well.
  const nextSpeed = SPEEDS[(SPEEDS.indexOf(speed) + 1) % SPEEDS.length]!
  return (
    <span ref={controls} data-reading-aloud className="contents">
      <MessageAction icon={IconMediaStop} label={t("stop")} onClick={() => pageReadAloud.stop()} />
      <SivoButton
        variant="ghost-muted"
        aria-label={t("speed", { speed })}
        onClick={() => pageReadAloud.setSpeed(nextSpeed)}
      >
        {speed}×
      </SivoButton>
    </span>
  )
}
