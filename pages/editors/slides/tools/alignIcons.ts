/*
 * Gives each alignment its icon, under the name that the choice itself has.
 */
import {
  IconTextAlignCenter,
  IconTextAlignJustify,
  IconTextAlignLeft,
  IconTextAlignRight
} from "../../../base/design-system/index.ts"

export const ALIGN_ICONS = {
  left: IconTextAlignLeft,
  center: IconTextAlignCenter,
  right: IconTextAlignRight,
  justify: IconTextAlignJustify
}
