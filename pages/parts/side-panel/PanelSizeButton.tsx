/*
 * Draws the button that switches a panel between its usual and its large size. It keeps no state:
 * the owner passes the current size in and gets the wanted one back.
 */
import {
  IconArrowsReduceDiagonal,
  IconExpand,
  SivoButton,
  type SivoButtonProps
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

export interface PanelSizeButtonProps extends Pick<SivoButtonProps, "size"> {
  readonly isLarge: boolean
  readonly onChange: (isLarge: boolean) => void
}

/** Gives a panel all the room that the conversation has, and takes it back. */
export function PanelSizeButton({ isLarge, onChange, size }: PanelSizeButtonProps) {
  const t = useTranslations("SidePanel")
  // Like the icon, the label names what a press will do, not how things are.
  const label = t(isLarge ? "make_smaller" : "make_larger")
  return (
    <SivoButton
      variant="ghost"
      size={size}
      mode="icon-only"
      icon={isLarge ? IconArrowsReduceDiagonal : IconExpand}
      aria-label={label}
      onClick={() => onChange(!isLarge)}
    />
  )
}
