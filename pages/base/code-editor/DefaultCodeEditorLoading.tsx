import { SivoFlex, SivoLoader } from "../design-system/index.ts"

/** Stands where an editor will be. */
export function DefaultCodeEditorLoading() {
  return (
    <SivoFlex alignItems="center" justifyContent="center" className="size-full">
      <SivoLoader size="sm" />
    </SivoFlex>
  )
}
