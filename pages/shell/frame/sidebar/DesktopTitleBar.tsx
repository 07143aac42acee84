/*
 * Draws the window's upper edge from what the window and its history allow. The menu button is
 * there only with an application menu to open, and the space for native controls only where the
 * window has them; the place for the page's header lies between the sidebar's part and that space.
 * The steps back and forward act on the browser's history, while the sidebar's toggle is left to
 * the caller.
 */
import { appCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  AppShellSidebarHeaderRoot,
  IconArrowLeft,
  IconArrowRight,
  IconMenu,
  IconSidebarLeft,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoHandleKeybinding, useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { PageHeaderPlace } from "../../../service/routes/index.ts"
import { ChromeButton } from "../window-chrome/ChromeButton.tsx"
import { HistoryNavButton } from "../window-chrome/HistoryNavButton.tsx"
import { NativeWindowControlsSpace } from "../window-chrome/NativeWindowControlsSpace.tsx"
import { useDesktopWindowChrome } from "../window-chrome/useDesktopWindowChrome.ts"
import { useHistorySteps } from "../window-chrome/useHistorySteps.ts"

export interface DesktopTitleBarProps {
  readonly onSidebarToggle: () => void
}

/** The window's upper edge: its menu, the sidebar's button and the way back and forward. */
export function DesktopTitleBar({ onSidebarToggle }: DesktopTitleBarProps) {
  const t = useTranslations("Navigation.title_bar")
  const commandNames = useTranslations("Keybindings")
  // openApplicationMenu is both the button's handler and the sign that there is a menu at all.
  const { openApplicationMenu, hasNativeWindowControls } = useDesktopWindowChrome()
  const { canGoBack, canGoForward } = useHistorySteps()
  // Serves as the hint on the button only; the key itself is not handled here, unlike those of the
  // history steps.
  const toggleSidebar = useSivoKeybindingLabel(appCommands.toggleSidebar)
  return (
    <>
      <AppShellSidebarHeaderRoot>
        {openApplicationMenu && (
          <ChromeButton
            icon={IconMenu}
            label={t("open_menu")}
            shortcut={null}
            keepsFocus
            onClick={openApplicationMenu}
          />
        )}
        <ChromeButton
          icon={IconSidebarLeft}
          label={commandNames("toggle_sidebar")}
          shortcut={toggleSidebar.primary}
          onClick={onSidebarToggle}
        />
        <HistoryStep
          command={appCommands.historyBack}
          label={commandNames("history_back")}
          icon={IconArrowLeft}
          isPossible={canGoBack}
          onStep={() => history.back()}
        />
        <HistoryStep
          command={appCommands.historyForward}
          label={commandNames("history_forward")}
          icon={IconArrowRight}
          isPossible={canGoForward}
          onStep={() => history.forward()}
        />
      </AppShellSidebarHeaderRoot>
      <PageHeaderPlace />
      {hasNativeWindowControls && <NativeWindowControlsSpace />}
    </>
  )
}

interface HistoryStepProps {
  readonly command: SivoKeybinding
  readonly label: string
  readonly icon: IconComponent
  /**
   * Counts for the button and the key alike.
   */
  readonly isPossible: boolean
  readonly onStep: () => void
}

/**
 * One step through the history, by button or by key. Both run the same onStep, and both are off
 * while isPossible is false, so that the key cannot do what the disabled button refuses. The label
 * of the key comes from the same command that is listened for, which keeps the hint and the key
 * together.
 */
function HistoryStep({ command, label, icon, isPossible, onStep }: HistoryStepProps) {
  const { primary } = useSivoKeybindingLabel(command)
  useSivoHandleKeybinding({ keybinding: command, enabled: isPossible, handler: onStep })
  return (
    <HistoryNavButton
      icon={icon}
      label={label}
      shortcut={primary}
      isDisabled={!isPossible}
      onClick={onStep}
    />
  )
}
