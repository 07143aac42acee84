/*
 * Shows one command as a menu item; choosing it hands the whole command to `onSelect`, whose
 * promise is not awaited, so failures have to be handled there.
 */
import { SivoDropdownMenuItem } from "../../../base/design-system/index.ts"
import type { UriCommand } from "../opening/UriCommands.ts"

interface CommandItemProps {
  readonly command: UriCommand
  readonly onSelect: (command: UriCommand) => Promise<void>
}

export function CommandItem({ command, onSelect }: CommandItemProps) {
  const { icon, title, description } = command
  return (
    <SivoDropdownMenuItem
      icon={icon}
      description={description}
      onSelect={() => void onSelect(command)}
    >
      {title}
    </SivoDropdownMenuItem>
  )
}
