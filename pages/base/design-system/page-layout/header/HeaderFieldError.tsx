import { useState } from "react"
import { cn } from "../../kit/cn.ts"
import { SivoTypographyP } from "../../text/SivoTypography.tsx"

/** The error line below an editable title or description. It makes room for itself, and gives it back. */
export function HeaderFieldError({ error }: { readonly error?: string | undefined }) {
  // On its way out the line still says what it said.
  const [lastError, setLastError] = useState(error)
  if (error && error !== lastError) setLastError(error)
  return (
    <div
      className={cn(
        "grid transition-[grid-template-rows,visibility] duration-base",
        error ? "grid-rows-[1fr]" : "invisible grid-rows-[0fr]"
      )}
    >
      <div
        className={cn(
          "min-h-0 overflow-clip transition-[opacity,translate] duration-base",
          !error && "translate-y-0.75 opacity-0"
        )}
      >
        <SivoTypographyP
          size="xs"
          variant="destructive"
          role="alert"
          className="font-normal voice-plain"
        >
          {error ?? lastError}
        </SivoTypographyP>
      </div>
    </div>
  )
}
