import type { ReactNode } from "react"
import { SivoButton, SivoTypographyP } from "../../../base/design-system/index.ts"

interface StatusLineProps {
  readonly children: ReactNode
}

/** Stands where changes would be. */
export function Message({ children }: StatusLineProps) {
  return (
    <SivoTypographyP size="sm" variant="muted" role="status" className="p-4 wrap-anywhere">
      {children}
    </SivoTypographyP>
  )
}

/** Stands where a diff would be. */
export function DiffMessage({ children }: StatusLineProps) {
  return (
    <div className="flex size-full items-center justify-center overflow-auto text-center">
      <Message>{children}</Message>
    </div>
  )
}

export interface ErrorAlertProps extends StatusLineProps {
  readonly retry?: { readonly label: string; readonly onClick: () => void }
}

/** Says what failed, and lets people try again. */
export function ErrorAlert({ children, retry }: ErrorAlertProps) {
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2 p-4">
      <SivoTypographyP size="sm" role="alert" className="min-w-40 flex-1 wrap-anywhere">
        {children}
      </SivoTypographyP>
      {retry && (
        <SivoButton size="xs" variant="secondary" onClick={retry.onClick}>
          {retry.label}
        </SivoButton>
      )}
    </div>
  )
}
