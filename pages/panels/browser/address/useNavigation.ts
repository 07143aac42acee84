/*
 * Sends typed text or a chosen search to the browser and turns the answer into draft, error and
 * search state. Both ways run through go, which marks the draft as submitted and then waits. An
 * answer of "search" is kept until confirmSearch or cancelSearch takes it, and a failure puts the
 * text back as a draft that is being edited.
 */
import { useState } from "react"
import {
  browserModule,
  type BrowserNavigation,
  type BrowserNavigationTarget,
  type SearchEngine
} from "#shared/desktop/modules/index.ts"
import type { CommandResult } from "#shared/desktop/rpc/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import type { AddressField } from "./useAddressField.ts"

interface SearchRequest {
  readonly query: string
  /** This tab, when missing. */
  readonly target?: BrowserNavigationTarget
}

/** Takes what was typed to its page, and asks for a search engine where it needs one. */
export function useNavigation(address: AddressField, onArrival: () => void) {
  const { id: instanceId } = usePanel()
  const { rpc, t } = useOskaModule(browserModule)
  const [search, setSearch] = useState<SearchRequest | null>(null)
  const [error, setError] = useState<string | null>(null)

  const go = async (
    target: BrowserNavigationTarget,
    text: string,
    asking: Promise<CommandResult<BrowserNavigation, unknown>>
  ): Promise<void> => {
    setError(null)
    if (target === "current-tab") address.submit(text)
    else address.submitNewTab(text)
    // A rejected command and an answer that is not ok both end as "unavailable", so callers need
    // not catch a failed command.
    const answer = await asking.catch(() => null)
    const outcome: BrowserNavigation = answer?.ok ? answer.value : { status: "unavailable" }
    if (outcome.status === "search") {
      // The target is left out for this tab, and cancelSearch relies on that.
      setSearch({ query: outcome.query, ...(target !== "current-tab" && { target }) })
    } else if (outcome.status === "navigated") {
      // In this tab the submitted draft stays until the page's address changes or settle is
      // called. A new tab leaves this page where it is, so the draft has to be ended here.
      if (target === "current-tab") onArrival()
      else address.endEdit()
    } else {
      // It is still there to be mended.
      address.change(text)
      if (outcome.status === "invalid") setError(outcome.message)
      else toast.error(t("tab_unavailable"))
    }
  }

  return {
    search,
    /** What is wrong with the text. */
    error,
    forgetError: () => setError(null),
    submit: (target: BrowserNavigationTarget): void => {
      const input = address.value
      void go(
        target,
        input,
        rpc.command("Navigate", { instanceId, input, ...payloadTarget(target) })
      )
    },
    confirmSearch: (searchEngine: SearchEngine, remember: boolean): void => {
      if (!search) return
      setSearch(null)
      const { query, target = "current-tab" } = search
      const request = { instanceId, query, searchEngine, remember, ...payloadTarget(target) }
      void go(target, query, rpc.command("Search", request))
    },
    cancelSearch: (): void => {
      if (!search) return
      setSearch(null)
      // Words meant for a new tab come back only while their draft is still the submitted one.
      // Whatever was typed since then is kept.
      if (!search.target || address.status === "submitted-new-tab") address.change(search.query)
    }
  }
}

const payloadTarget = (target: BrowserNavigationTarget) =>
  target === "current-tab" ? {} : { target }
