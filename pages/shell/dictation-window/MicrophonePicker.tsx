/*
 * Lists the microphones as a group of radio buttons, with the automatic choice first. A click
 * reports the chosen id and then lets go of the picker; the tick moves when a new snapshot brings
 * that id back, as nothing is kept here.
 */
import { listMicrophones } from "#shared/desktop/dictation/index.ts"
import { IconCheck, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { DictationOverlayProps } from "./DictationOverlay.tsx"

/** Which microphone the next dictation hears. */
export function MicrophonePicker({
  snapshot: { audioInputs, microphoneId },
  send
}: Pick<DictationOverlayProps, "snapshot" | "send">) {
  const t = useTranslations("dictation.overlay")
  // Null stands for the automatic choice in the list and in the snapshot alike, so one comparison
  // marks the right entry.
  const choices = [
    { id: null, label: t("automatic") },
    ...listMicrophones(audioInputs).map(({ deviceId, label }) => ({ id: deviceId, label }))
  ]
  return (
    <div
      data-window-part
      role="radiogroup"
      aria-label={t("microphone")}
      className="flex min-h-0 max-w-full flex-col overflow-y-auto rounded-card-md border border-darker bg-overlay p-1"
    >
      {choices.map(({ id, label }) => (
        <SivoButton
          key={id}
          role="radio"
          aria-checked={id === microphoneId}
          variant="ghost"
          size="sm"
          className="justify-start"
          onClick={() => {
            // The choice goes out before the picker is released, so it is already on its way when
            // the picker may close.
            send({ _tag: "SetMicrophone", microphoneId: id })
            send({ _tag: "HoldSettingsPicker", isHeld: false })
          }}
        >
          <IconCheck className={id === microphoneId ? "size-4" : "invisible size-4"} />
          <span className="truncate">{label}</span>
        </SivoButton>
      ))}
    </div>
  )
}
