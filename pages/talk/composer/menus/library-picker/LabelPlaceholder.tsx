import { useState } from "react"
import { cn, SivoSkeleton } from "../../../../base/design-system/index.ts"

const widths = ["w-24", "w-36", "w-48"]

/** As long as some names are, so that a list of them looks like one. */
export function LabelPlaceholder() {
  const [width] = useState(() => widths[Math.floor(Math.random() * widths.length)])
  return <SivoSkeleton className={cn("h-2.5 max-w-full", width)} />
}
