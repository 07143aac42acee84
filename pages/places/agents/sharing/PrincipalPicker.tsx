/*
 * A button opens a popover in which a person or a group is looked up by name. What is typed passes
 * through `useAppliedSearch`, and its applied form is what the service is asked for. Until the
 * answer to the typed text is in, the previous answer is narrowed down here, so the list follows
 * the typing without going blank. The popover's state lives in the outer component, which closes
 * it on a pick before handing the principal to the caller.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { Principal } from "#shared/service/principals.ts"
import {
  IconMagnifier,
  SivoBadge,
  SivoButton,
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList,
  SivoCommandLoading,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppliedSearch } from "../../../parts/sharing/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

export interface PrincipalPickerProps {
  /** Who cannot be chosen. */
  readonly excludedIds: readonly string[]
  readonly onPick: (principal: Principal) => void
}

/** Finds a person or a group by the name. */
export function PrincipalPicker(props: PrincipalPickerProps) {
  const t = useTranslations("Agents.sharing")
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverTrigger asChild>
        <SivoButton
          variant="secondary"
          icon={IconMagnifier}
          className="min-w-0 flex-auto justify-start font-normal text-placeholder"
        >
          {t("search")}
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoPopoverContent
        aria-label={t("search")}
        className="flex w-(--radix-popper-anchor-width) min-w-62 flex-col overflow-hidden p-0"
      >
        <PrincipalSearch
          {...props}
          onPick={(principal) => {
            // This handler stands after the spread props and so replaces the caller's `onPick` for
            // the search. The caller's own runs second, when the popover has already been told to
            // close.
            setIsOpen(false)
            props.onPick(principal)
          }}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}

function PrincipalSearch({ excludedIds, onPick }: PrincipalPickerProps) {
  const t = useTranslations("Agents.sharing")
  const { search, setSearch, applied } = useAppliedSearch()
  // Holds a key made by `keyOf`, not a position, so it can name a row that has since left the
  // list.
  const [highlighted, setHighlighted] = useState("")
  const { data, isError, isPlaceholderData } = useQuery(
    procedureUtils.principals.search.queryOptions(
      { query: applied },
      { placeholderData: keepPreviousData, staleTime: 60_000 }
    ),
    queryClient
  )
  // Surrounding spaces are dropped before the comparison with the applied search, so a trailing
  // space alone doesn't count as a new search.
  const typed = search.trim()
  /** What is there was found for another search: of that, only what fits stays. */
  const isStale = !data || isPlaceholderData || typed !== applied
  // With an answer for "an" holding Ana and Dan, typing "ana" leaves Ana until the new answer
  // comes. A fresh answer isn't checked against the name, so matches the service found in another
  // way stay.
  const found = (data ?? []).filter(
    ({ id, name }) =>
      !excludedIds.includes(id) &&
      (!isStale || name.toLocaleLowerCase().includes(typed.toLocaleLowerCase()))
  )
  // When the highlighted key is gone, the first row takes over, so Enter still has something to
  // pick after the list has changed. An empty list gives an empty value.
  const keys = found.map(keyOf)
  return (
    <SivoCommand
      label={t("search")}
      shouldFilter={false}
      value={keys.includes(highlighted) ? highlighted : (keys[0] ?? "")}
      onValueChange={setHighlighted}
    >
      <SivoCommandInput
        autoFocus
        placeholder={t("search_placeholder")}
        value={search}
        onValueChange={setSearch}
      />
      <SivoCommandList>
        {found.length === 0 && isStale && !isError && <SivoCommandLoading />}
        {(!isStale || isError) && (
          <SivoCommandEmpty>{t(isError ? "search_failed" : "no_results")}</SivoCommandEmpty>
        )}
        {found.map((principal) => (
          <SivoCommandItem
            key={keyOf(principal)}
            value={keyOf(principal)}
            onSelect={() => onPick(principal)}
          >
            <PrincipalRow principal={principal} />
          </SivoCommandItem>
        ))}
      </SivoCommandList>
    </SivoCommand>
  )
}

function PrincipalRow({ principal: { kind, name } }: { readonly principal: Principal }) {
  const t = useTranslations("Agents")
  return (
    <>
      <span className="min-w-0 flex-1">
        <span dir="auto" title={name} className="block truncate">
          {name}
        </span>
        {kind !== "user" && (
          <span className="block text-ui-xs text-muted">{t(`sharing.${kind}`)}</span>
        )}
      </span>
      <SivoBadge className="hidden group-aria-selected/item:inline-flex">
        {t("organization_sharing_dialog.add_member")}
      </SivoBadge>
    </>
  )
}

/**
 * The kind is part of the key because a user and a group could share an id: "user crew" and "group
 * crew" remain two rows.
 */
const keyOf = ({ kind, id }: Principal): string => `${kind} ${id}`
