import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoLoader } from "./SivoLoader.tsx"

/** For a page or panel that has nothing to show yet. */
export function SivoLoaderCentered() {
  return (
    <SivoFlex direction="column" alignItems="center" justifyContent="center" className="size-full">
      <SivoLoader size="lg" />
    </SivoFlex>
  )
}
