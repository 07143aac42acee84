import type { ChipSource } from "./ChipSource.ts"
import { chipLookOf } from "./chipWords.ts"

/** A word with a coloured ground, as other chips are. */
export const chipLabelClasses =
  "inline max-w-full cursor-default rounded-xs bg-state-brand box-decoration-clone px-1 py-px text-start text-brand"

export function ChipLabel({ chip }: { readonly chip: ChipSource }) {
  const { Icon, label } = chipLookOf(chip)
  return (
    <>
      <Icon size={14} aria-hidden className="me-1 inline-block align-[-2px]" />
      <bdi>{label}</bdi>
    </>
  )
}
