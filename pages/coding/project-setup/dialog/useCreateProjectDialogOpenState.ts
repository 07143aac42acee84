import { useState } from "react"
import { useHasPendingConnectRedirect } from "../repositories/connection/connectMarks.ts"

/** Opens by itself for somebody who comes back from connecting a provider, also after a restart. */
export function useCreateProjectDialogOpenState(): readonly [
  isOpen: boolean,
  setIsOpen: (isOpen: boolean) => void
] {
  const wasPending = useHasPendingConnectRedirect()
  const [isOpen, setIsOpen] = useState<boolean | null>(null)
  return [isOpen ?? wasPending, setIsOpen]
}
