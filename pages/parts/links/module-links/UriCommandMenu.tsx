/*
 * Shows the commands for an address in a dropdown. They are read when the menu opens, through
 * `load` of `useUriCommands`, and `menuEntries` splits the answer into items and submenus. A web
 * address also gets an item for the browser, which does not wait for the commands.
 */
import { useEffect, useEffectEvent, useState, type ReactNode } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import {
  IconExternalLink,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { LinkClickSource } from "../opening/UriCommands.ts"
import { CommandItem } from "./CommandItem.tsx"
import { menuEntries } from "./menuEntries.ts"
import { useUriCommands } from "./useUriCommands.ts"

export interface UriCommandMenuProps {
  readonly source: LinkClickSource
  /** An element that opens the menu. */
  readonly trigger: ReactNode
  readonly url: URL
  /**
   * Read only when the menu is mounted; later changes have no effect.
   */
  readonly defaultOpen?: boolean | undefined
  readonly onClose?: (() => void) | undefined
}

/** What modules can do with an address. */
export function UriCommandMenu(props: UriCommandMenuProps) {
  // Another source or address makes a new instance, so the open state starts again from
  // `defaultOpen` and no commands of the old address remain.
  return <CommandMenu key={`${props.source}:${props.url.href}`} {...props} />
}

function CommandMenu({ source, trigger, url, defaultOpen = false, onClose }: UriCommandMenuProps) {
  const t = useTranslations("Links")
  const { commands, load, execute, openAsWebLink } = useUriCommands(url, source)
  const [isOpen, setIsOpen] = useState(defaultOpen)
  // `load` is a new function on each render and sets state itself. As a dependency of the effect
  // it would start a load after each render, without end.
  const loadNow = useEffectEvent(load)
  useEffect(() => {
    // Tied to the state and not to `onOpenChange`, so that a menu mounted open loads as well. Each
    // time it opens again, the commands are read anew.
    if (isOpen) void loadNow()
  }, [isOpen])
  return (
    <SivoDropdownMenu
      open={isOpen}
      onOpenChange={(opens) => {
        setIsOpen(opens)
        // Called after the state is set, since the owner may remove the menu in `onClose`, as
        // `ModuleLink` does.
        if (!opens) onClose?.()
      }}
    >
      <SivoDropdownMenuTrigger asChild>{trigger}</SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent>
        {menuEntries(commands).map((entry) =>
          entry.kind === "command" ? (
            <CommandItem key={entry.command.title} command={entry.command} onSelect={execute} />
          ) : (
            <SivoDropdownMenuSub key={entry.title}>
              <SivoDropdownMenuSubTrigger>{entry.title}</SivoDropdownMenuSubTrigger>
              <SivoDropdownMenuSubContent>
                {entry.commands.map((command) => (
                  <CommandItem key={command.title} command={command} onSelect={execute} />
                ))}
              </SivoDropdownMenuSubContent>
            </SivoDropdownMenuSub>
          )
        )}
        {isWebUrl(url) && (
          <SivoDropdownMenuItem icon={IconExternalLink} onSelect={() => void openAsWebLink()}>
            {t("open_in_browser")}
          </SivoDropdownMenuItem>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
