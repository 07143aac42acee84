import { SivoTypographyP } from "../../../base/design-system/index.ts"

export interface SearchStatusProps {
  /** "alert" is for what keeps the user from going on. */
  readonly role: "status" | "alert"
  readonly text: string
}

/** A line under the search box. */
export function SearchStatus({ role, text }: SearchStatusProps) {
  return (
    <SivoTypographyP
      size="xs"
      role={role}
      variant={role === "alert" ? "default" : "muted"}
      className="px-3 py-1 wrap-anywhere"
    >
      {text}
    </SivoTypographyP>
  )
}
