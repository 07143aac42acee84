import { SivoForeignWords } from "../../../base/design-system/index.ts"
import { useFormatter } from "../../../base/i18n/index.ts"

export interface NamesProps {
  readonly names: readonly string[]
  /** Stands for those that are not listed. */
  readonly rest: string | null
  /** Paths are read from left to right in every language. */
  readonly arePaths?: boolean
}

/** Names of files as a list of the person's language. Each keeps the direction of its own script. */
export function Names({ names, rest, arePaths = false }: NamesProps) {
  const format = useFormatter()
  const items = names.map((name, index) => (
    // oxlint-disable-next-line react/no-array-index-key -- files in two folders may have one name
    <SivoForeignWords key={index} dir={arePaths ? "ltr" : undefined}>
      {name}
    </SivoForeignWords>
  ))
  return <>{format.list(rest === null ? items : [...items, <span key="rest">{rest}</span>])}</>
}
