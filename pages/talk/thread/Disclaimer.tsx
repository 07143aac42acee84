import type { ReactNode } from "react"

/** What the service wants to be read beside an answer. */
export function Disclaimer({ children }: { readonly children: ReactNode }) {
  return (
    <p
      dir="auto"
      className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-1 text-ui-sm text-subtle"
    >
      {children}
    </p>
  )
}
