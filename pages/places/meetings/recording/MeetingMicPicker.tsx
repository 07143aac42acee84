/*
 * Offers the known microphones as a radio menu behind an icon button and sends the choice to the
 * recorder as a command. The list, the choice and the active device all come from one hook;
 * nothing is kept here. A choice therefore shows as checked only once that hook reports it, and a
 * failed command ends in a toast.
 */
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import {
  IconMicrophone,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuLabel,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  toast,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { useMeetingMicrophone } from "./useActiveMicDeviceName.ts"

/** No microphone has an empty name. */
const AUTOMATIC = ""

/** Chooses what a meeting is heard with, also in the middle of it. */
export function MeetingMicPicker({
  icon = IconMicrophone,
  ...look
}: Pick<SivoButtonProps, "variant" | "size" | "icon">) {
  const t = useTranslations("Meetings.microphone")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const microphone = useMeetingMicrophone()
  // This return has to stay below the hooks, since React needs the same hooks in the same order on
  // each render.
  if (!microphone) return null
  // With names ["A"] and "B" chosen, the menu lists A and B with B checked. With null chosen, the
  // automatic entry is checked.
  const { names, chosen, active } = microphone
  // The button shows only an icon, so this text is the name that screen readers get.
  const label = active ? t("active", { name: active }) : t("label")
  // A radio item needs a string as its value, so the automatic choice travels through the menu as
  // AUTOMATIC and becomes null only in the command.
  const choose = (name: string) =>
    void valueOrThrow(
      runtime.command("recording.chooseMicrophone", { name: name === AUTOMATIC ? null : name })
    ).catch(() => toast.error(t("not_chosen")))
  // One that is unplugged stays chosen: it counts again once it is back.
  const all = chosen === null || names.includes(chosen) ? names : [...names, chosen]
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton {...look} mode="icon-only" icon={icon} aria-label={label} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        <SivoDropdownMenuLabel>{t("label")}</SivoDropdownMenuLabel>
        <SivoDropdownMenuRadioGroup value={chosen ?? AUTOMATIC} onValueChange={choose}>
          <SivoDropdownMenuRadioItem value={AUTOMATIC}>{t("automatic")}</SivoDropdownMenuRadioItem>
          {all.map((name) => (
            <SivoDropdownMenuRadioItem key={name} value={name}>
              <bdi className="max-w-60 truncate">{name}</bdi>
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
