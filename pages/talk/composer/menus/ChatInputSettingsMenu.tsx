/*
 * Draws the button for the composer's settings and, from the first press on, the menu that belongs
 * to it. `isOpen` goes from null to true and then between true and false, so a closed menu stays
 * mounted and gets `open={false}`. Button and menu share that state and the same `settings`.
 */
import { useState } from "react"
import { createLateComponent, IconGridPlus, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getVisibleSubmenus } from "./settings-menu/submenus.ts"
import {
  useMenuSettings,
  type ChatInputSettingsMenuPlace
} from "./settings-menu/useMenuSettings.ts"

const SettingsMenu = createLateComponent(
  async () => (await import("./settings-menu/SettingsMenu.tsx")).SettingsMenu
)

/** In the bar: what the assistant may use, and what the message can name. */
export function ChatInputSettingsMenu(place: ChatInputSettingsMenuPlace) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const settings = useMenuSettings(place)
  // State instead of a ref object: setting it renders again, which hands the menu the mounted
  // element.
  const [button, setButton] = useState<HTMLElement | null>(null)
  /** Null until the menu is wanted for the first time. */
  const [isOpen, setIsOpen] = useState<boolean | null>(null)
  // With no submenu to show, there is no button either.
  if (getVisibleSubmenus(settings).length === 0) return null
  return (
    <>
      <SivoButton
        ref={setButton}
        variant="ghost"
        mode="icon-only"
        icon={IconGridPlus}
        aria-label={t("name")}
        aria-haspopup="dialog"
        aria-expanded={isOpen === true}
        onClick={() => setIsOpen(!isOpen)}
      />
      {isOpen !== null && button instanceof HTMLButtonElement && (
        <SettingsMenu
          open={isOpen}
          onOpenChange={setIsOpen}
          button={button}
          place={place}
          settings={settings}
        />
      )}
    </>
  )
}
