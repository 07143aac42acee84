/*
 * Draws what the dictation overlay holds while idle, recording, transcribing and after the end,
 * with one component for each. They keep no state of the dictation themselves: a button passes a
 * tagged command to send, and the next picture comes with new props. Each returns a fragment, so
 * the box around the pieces is up to the caller.
 */
import type { ReactNode } from "react"
import type { DictationSnapshot, DictationSurface } from "#shared/desktop/dictation/index.ts"
import { SIVO_SIDE_MARKERS } from "#shared/desktop/keybindings/index.ts"
import {
  IconCheck,
  IconChevronDownSm,
  type IconComponent,
  IconMicrophone,
  IconTriangleWarning,
  IconXmark,
  SivoButton,
  SivoButtonTooltip,
  SivoLoader
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { DictationOverlayProps } from "./DictationOverlay.tsx"
import { ElapsedTime } from "./look/ElapsedTime.tsx"
import { MeetingPillGrid } from "./look/MeetingPillGrid.tsx"
import { getModifierSymbols, parseShortcut } from "./look/shortcutKeys.ts"
import { Waveform } from "./look/Waveform.tsx"
import { QuorvelM } from "./QuorvelM.tsx"

type Send = DictationOverlayProps["send"]
/**
 * Picks the member of the union with this tag, so a component can read fields such as outcome
 * without checking the tag again.
 */
type SurfaceOf<Tag extends DictationSurface["_tag"]> = Extract<
  DictationSurface,
  { readonly _tag: Tag }
>

/** The button that stays while nobody dictates. */
export function IdleSurface({
  snapshot,
  send
}: {
  readonly snapshot: DictationSnapshot
  readonly send: Send
}) {
  const t = useTranslations("dictation.overlay")
  // A shortcut that is not set gives no parts and an empty text, and the label then names no keys.
  const keys = formatShortcut(snapshot.shortcut)
  return (
    <>
      <QuorvelM className="relative ms-1.5 size-3 shrink-0" />
      <OnColorIconButton
        label={keys ? t("startWith", { keys }) : t("start")}
        icon={IconMicrophone}
        onClick={() => send({ _tag: "Start" })}
      />
      <PickerButton snapshot={snapshot} send={send} />
    </>
  )
}

export function RecordingSurface({
  surface,
  snapshot,
  stream,
  send
}: DictationOverlayProps & { readonly surface: SurfaceOf<"Recording"> }) {
  const t = useTranslations("dictation.overlay")
  // While this is null there is only the text for opening, though discard and stop are offered
  // already. Later it is also the key of ElapsedTime, so another recording mounts a fresh one that
  // counts from its own start.
  const { startedAtMs } = surface
  return (
    <>
      <OnColorIconButton
        label={t("discard")}
        icon={IconXmark}
        onClick={() => send({ _tag: "Discard" })}
      />
      {startedAtMs === null ? (
        <Text>{t("opening")}</Text>
      ) : (
        <>
          <span role="status" className="sr-only">
            {t("listening")}
          </span>
          <span aria-hidden className="relative size-2 shrink-0 rounded-full bg-ribbon" />
          <Waveform stream={stream} />
          <Text>
            <ElapsedTime key={startedAtMs} startedAtMs={startedAtMs} />
          </Text>
        </>
      )}
      <PickerButton snapshot={snapshot} send={send} />
      <OnColorIconButton
        label={t("stop")}
        icon={FilledStop}
        onClick={() => send({ _tag: "Stop" })}
      />
    </>
  )
}

/**
 * The grid is positioned absolutely and so takes no room beside the loader and the text. Discard
 * is the one command offered here.
 */
export function TranscribingSurface({ send }: { readonly send: Send }) {
  const t = useTranslations("dictation.overlay")
  return (
    <>
      <MeetingPillGrid />
      <span className="ms-1.5">
        <SivoLoader size="sm" />
      </span>
      <Text>{t("transcribing")}</Text>
      <OnColorIconButton
        label={t("discard")}
        icon={IconXmark}
        onClick={() => send({ _tag: "Discard" })}
      />
    </>
  )
}

export function EndedSurface({
  surface: { outcome, sessionId },
  send
}: {
  /**
   * Its outcome picks icon, colour, text and button. Retry and Copy send the session's id as the
   * id of the entry.
   */
  readonly surface: SurfaceOf<"Ended">
  readonly send: Send
}) {
  const t = useTranslations("dictation")
  // Any other outcome gets the warning sign. Of those, not_transcribed brings a retry button and
  // kept a copy button.
  const isDone = outcome === "pasted" || outcome === "copied"
  const Icon = isDone ? IconCheck : IconTriangleWarning
  return (
    <>
      <Icon className={`ms-1.5 size-4 shrink-0 ${isDone ? "text-success" : "text-warning"}`} />
      {/* Two lines fit in: some languages need them to say it. */}
      <span className="relative me-1.5 line-clamp-2 min-w-0 text-ui-xs leading-4 font-medium">
        {t(`outcomes.${outcome}`)}
      </span>
      {outcome === "not_transcribed" && (
        <SivoButton
          size="xs"
          variant="secondary"
          onClick={() => send({ _tag: "Retry", entryId: sessionId })}
        >
          {t("overlay.retry")}
        </SivoButton>
      )}
      {outcome === "kept" && (
        <SivoButton
          size="xs"
          variant="secondary"
          onClick={() => send({ _tag: "Copy", entryId: sessionId })}
        >
          {t("overlay.copy")}
        </SivoButton>
      )}
    </>
  )
}

function PickerButton({ snapshot, send }: Pick<DictationOverlayProps, "snapshot" | "send">) {
  const t = useTranslations("dictation.overlay")
  // The opposite of what the snapshot shows, so a press while the picker is open asks to let it
  // go. Two presses before the next snapshot send the same value.
  const isHeld = !snapshot.isSettingsPickerShown
  return (
    <OnColorIconButton
      label={t("microphone")}
      icon={IconChevronDownSm}
      onClick={() => send({ _tag: "HoldSettingsPicker", isHeld })}
    />
  )
}

function OnColorIconButton({
  label,
  icon,
  onClick
}: {
  /**
   * Used twice: as the accessible name, since the button shows only an icon, and as the text of
   * the tooltip.
   */
  readonly label: string
  readonly icon: IconComponent
  readonly onClick: () => void
}) {
  return (
    <SivoButton
      variant="soft"
      size="xs"
      mode="icon-only"
      icon={icon}
      aria-label={label}
      className="relative"
      onClick={onClick}
    >
      {/* It stands still: the window is cut to where it is. */}
      <SivoButtonTooltip
        data-window-part
        sideOffset={12}
        className="data-[state=delayed-open]:animate-none"
      >
        {label}
      </SivoButtonTooltip>
    </SivoButton>
  )
}

/** The glyph of a button that ends something. */
const FilledStop: IconComponent = ({ className }) => (
  <svg aria-hidden viewBox="0 0 16 16" fill="currentColor" className={className}>
    <rect x="3.5" y="3.5" width="9" height="9" rx="1" />
  </svg>
)

/**
 * Stays on one line and is cut with an ellipsis where room runs out. Being positioned, it is
 * painted over absolute layers that come before it.
 */
const Text = ({ children }: { readonly children: ReactNode }) => (
  <span className="relative truncate text-ui-xs font-medium whitespace-nowrap">{children}</span>
)

/**
 * For "RightAlt+K" a Mac shows ⌥ with the marker of the right side, a space, then K with the
 * marker for no side. Elsewhere Alt has no entry among the symbols and keeps its name.
 */
function formatShortcut(accelerator: string): string {
  const symbols = getModifierSymbols(/mac/i.test(navigator.userAgent))
  return parseShortcut(accelerator)
    .map(({ key, side }) => (symbols[key] ?? key) + SIVO_SIDE_MARKERS[side ?? "none"])
    .join(" ")
}
