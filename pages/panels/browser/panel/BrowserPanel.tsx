/*
 * Draws one browser tab from the state it is handed: a toolbar around the address field, an alert
 * for a navigation error, the find bar, and the place that usePagePlace keeps the page over. What
 * people type lives in the address hook. The navigation hook builds on it, and its error and
 * pending search appear here as the alert and the dialog. Toolbar clicks, key bindings and
 * requests from the panel's event stream lead to the same few local actions: open the find bar, or
 * move the focus to the address or to the page.
 */
import { useEffect, useId, useRef, useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { browserModule, type BrowserState } from "#shared/desktop/modules/index.ts"
import { SivoTypographyP, useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  useCommandBindingSources,
  useSivoHandleKeybinding
} from "../../../base/keybindings/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { AddressField } from "../address/AddressField.tsx"
import { useAddressField } from "../address/useAddressField.ts"
import { useNavigation } from "../address/useNavigation.ts"
import { useOpenOutside } from "../outside/useOpenOutside.tsx"
import { SearchEngineDialog } from "../search-engines/SearchEngineDialog.tsx"
import { BrowserToolbar } from "./BrowserToolbar.tsx"
import { PageFindBar } from "./PageFindBar.tsx"
import { PageStatus } from "./PageStatus.tsx"
import { usePagePlace } from "./usePagePlace.ts"
import { usePanelRequests } from "./usePanelRequests.ts"

export function BrowserPanel({ state }: { readonly state: BrowserState }) {
  const { id: instanceId } = usePanel()
  const { rpc, t } = useOskaModule(browserModule)
  const isMac = useCommandBindingSources().keymap.platform === "macos"
  const boundaryRef = useRef<HTMLDivElement>(null)
  const fieldRef = useRef<HTMLInputElement>(null)
  const errorId = useId()
  // Holds only the wish to search. The bar is drawn while hasPage is true as well, so a page that
  // fails hides the bar without resetting this.
  const [isFinding, setIsFinding] = useState(false)
  const isBlank = state.url === "about:blank"
  // A blank tab and a page with a problem both count as no page. Then the page is not laid over
  // its place, and PageStatus can be seen there instead.
  const hasPage = !isBlank && state.problem === null
  const placeRef = usePagePlace(hasPage)

  // Moves the focus in two steps: first to the place in this document, without scrolling the
  // panel, then by command to the page itself. A rejected command is dropped, and the focus stays
  // on the place.
  const focusPage = (): void => {
    placeRef.current?.focus({ preventScroll: true })
    rpc.command("FocusPage", { instanceId }).catch(() => {})
  }
  const focusAddress = (): void => {
    fieldRef.current?.focus()
    fieldRef.current?.select()
  }
  const address = useAddressField(state.url)
  const navigation = useNavigation(address, focusPage)
  const outside = useOpenOutside(t)
  // The stable wrapper keeps the effect below from running on each render. It runs on mount and
  // when isLoading changes, and settles the address only when nothing is loading.
  const settle = useSivoStableCallback(address.settle)
  useEffect(() => {
    if (!state.isLoading) settle()
  }, [state.isLoading, settle])

  usePanelRequests((request) => {
    if (request === "find") {
      setIsFinding(true)
      return
    }
    // The field is emptied before it gets the focus. Requests other than "find" and "home" leave
    // its text and only focus and select it.
    if (request === "home") address.change("")
    focusAddress()
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.findInPage,
    boundaryRef,
    enabled: hasPage,
    handler: () => setIsFinding(true)
  })

  return (
    <div ref={boundaryRef} className="flex h-full min-h-0 flex-col">
      <BrowserToolbar
        state={state}
        onFind={() => setIsFinding(true)}
        onOpenOutside={(event) => outside.open(state.url, event)}
      >
        <AddressField
          t={t}
          address={address}
          fieldRef={fieldRef}
          isMac={isMac}
          isFirst={isBlank}
          keepsDraft={navigation.search !== null}
          errorId={navigation.error === null ? undefined : errorId}
          onSubmit={navigation.submit}
        />
      </BrowserToolbar>
      {navigation.error !== null && (
        <SivoTypographyP
          id={errorId}
          role="alert"
          size="sm"
          variant="destructive"
          className="border-b border-default px-3 py-1"
        >
          {navigation.error}
        </SivoTypographyP>
      )}
      {isFinding && hasPage && (
        <PageFindBar
          onClose={() => {
            setIsFinding(false)
            focusPage()
          }}
        />
      )}
      <div
        ref={placeRef}
        role="group"
        aria-label={t("page")}
        tabIndex={-1}
        data-panel-focus={isBlank ? undefined : ""}
        className="flex min-h-0 flex-1 flex-col items-center justify-center-safe overflow-y-auto p-5 outline-none"
        onFocus={({ target, currentTarget }) => {
          // React's focus events bubble, so a focused button inside PageStatus arrives here too.
          // The comparison lets it keep the focus. The nested focus call does not loop, because an
          // element that already has the focus fires no new event.
          if (hasPage && target === currentTarget) focusPage()
        }}
      >
        <PageStatus state={state} />
      </div>
      {navigation.search && (
        <SearchEngineDialog
          t={t}
          query={navigation.search.query}
          onConfirm={navigation.confirmSearch}
          onCancel={navigation.cancelSearch}
          onClosed={focusAddress}
        />
      )}
      {outside.question}
    </div>
  )
}
