/*
 * Catches what its children throw while they render and shows an alert in their place; a change of
 * source resets the boundary, so a definition that has changed gets another try.
 */
import { CatchBoundary } from "@tanstack/react-router"
import type { ReactNode } from "react"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface InterfaceBoundaryProps {
  /** Another one is drawn anew. */
  readonly source: string
  readonly children: ReactNode
}

/** What fails in an interface stays in it. */
export function InterfaceBoundary({ source, children }: InterfaceBoundaryProps) {
  return (
    <CatchBoundary getResetKey={() => source} errorComponent={RenderUiError}>
      {children}
    </CatchBoundary>
  )
}

function RenderUiError() {
  const t = useTranslations("Chat")
  return <SivoAlert status="danger" title={t("renderUiError")} />
}
