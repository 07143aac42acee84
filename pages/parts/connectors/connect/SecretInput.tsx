/*
 * Joins an input with a button that switches it between masked and plain text. The switch lives in
 * the component's own state, so a newly mounted field starts masked.
 */
import { useState } from "react"
import {
  IconEye,
  SivoInput,
  SivoInputContainer,
  SivoInputTailButton,
  type SivoInputProps
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** For a token or a password. It can be looked at while it is typed. */
export function SecretInput(props: SivoInputProps) {
  const t = useTranslations("Connections.myConnections.MCPConnectionModal")
  const { revealed, toggle, type } = usePasswordReveal()
  // The input's own attributes follow the spread props, so a caller cannot override the type and
  // undo the masking.
  return (
    <SivoInputContainer>
      <SivoInput {...props} type={type} dir="ltr" autoComplete="off" spellCheck={false} />
      <SivoInputTailButton
        mode="icon-only"
        icon={IconEye}
        aria-label={t(revealed ? "hide_secret" : "show_secret")}
        aria-pressed={revealed}
        onClick={toggle}
      />
    </SivoInputContainer>
  )
}

function usePasswordReveal() {
  const [revealed, setRevealed] = useState(false)
  return {
    revealed,
    toggle: () => setRevealed(!revealed),
    type: revealed ? "text" : "password"
  } as const
}
