import { SivoFlex } from "../../../../base/design-system/index.ts"
import { AXES, type KivetLook, type LookAxes, type LookAxis } from "../looks.ts"
import { LookAxisGroup } from "./LookAxisGroup.tsx"

export interface ChonkLookPickerProps {
  readonly botId: string
  readonly name: string
  /** What this bot may wear. */
  readonly axes: LookAxes
  readonly look: KivetLook
  readonly onPick: (look: KivetLook) => void
  /** While a choice is being saved. */
  readonly isLocked: boolean
}

/** Dresses a bot, piece by piece. */
export function ChonkLookPicker({ axes, ...group }: ChonkLookPickerProps) {
  const offered = AXES.filter((axis): axis is LookAxis => axes[axis] !== undefined)
  return (
    <SivoFlex direction="column" gap={3} data-testid="chonk-look-picker">
      {offered.map((axis) => (
        <LookAxisGroup key={axis} {...group} axis={axis} words={axes[axis]!} />
      ))}
    </SivoFlex>
  )
}
