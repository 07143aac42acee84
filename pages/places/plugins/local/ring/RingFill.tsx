import { SivoLoader } from "../../../../base/design-system/index.ts"
import { type PendingPackage } from "../../../../parts/plugins/index.ts"
import { useRingPercent } from "./useRingPercent.ts"

export interface RingFillProps {
  readonly pluginKey: string
  readonly pending: PendingPackage
}

/** Fills while a plugin's package comes. Each step on its way has a ring of its own. */
export const RingFill = (props: RingFillProps) => <Ring key={props.pending.kind} {...props} />

function Ring({ pluginKey, pending: { kind, progress } }: RingFillProps) {
  const percent = useRingPercent(kind, pluginKey, progress)
  return <SivoLoader aria-hidden size="sm" variant="warning" value={percent} />
}
