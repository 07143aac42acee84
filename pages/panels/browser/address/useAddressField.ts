import { useState } from "react"

interface AddressDraft {
  readonly value: string
  readonly status: "editing" | "paused" | "submitted" | "submitted-new-tab"
  /** Of the page, when it was typed. */
  readonly pageUrl: string
}

export type AddressField = ReturnType<typeof useAddressField>

/** What the address field says: what somebody types, or where the page is. */
export function useAddressField(pageUrl: string) {
  const [stored, setDraft] = useState<AddressDraft | null>(null)
  const hasArrived = stored?.status === "submitted" && stored.pageUrl !== pageUrl
  const draft = hasArrived ? null : stored
  const put = (status: AddressDraft["status"]) => (value: string) =>
    setDraft({ value, status, pageUrl })
  return {
    value: draft?.value ?? (pageUrl === "about:blank" ? "" : pageUrl),
    status: draft?.status ?? "shown",
    change: put("editing"),
    submit: put("submitted"),
    submitNewTab: put("submitted-new-tab"),
    /** What was typed waits for its user. */
    pauseEdit: () =>
      setDraft((draft) => (draft?.status === "editing" ? { ...draft, status: "paused" } : draft)),
    /** What was not submitted is gone. */
    endEdit: () => setDraft((draft) => (draft?.status === "submitted" ? draft : null)),
    /** The page has come to rest, wherever it is. */
    settle: () => setDraft((draft) => (draft?.status === "submitted" ? null : draft))
  }
}
