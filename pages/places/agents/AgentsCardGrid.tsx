import { SivoGrid, type SivoGridProps } from "../../base/design-system/index.ts"

/** As many cards in a row as fit. */
export const AgentsCardGrid = (props: SivoGridProps) => (
  <SivoGrid gap={6} columns="repeat(auto-fill,minmax(230px,1fr))" {...props} />
)
