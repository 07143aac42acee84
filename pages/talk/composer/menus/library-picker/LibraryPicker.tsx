/*
 * Lets the user search the document libraries and choose one. The typed text is kept here, the
 * list is narrowed from it on each render, and the chosen record goes back to the caller through
 * onSelectLibrary. While the libraries are null, skeleton rows take the list's place; the search
 * field and the action beside it are there from the start.
 */
import { useState, type ReactNode } from "react"
import {
  fuzzySearch,
  ListPages,
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ChatInputPanelList } from "./ChatInputPanel.tsx"
import { LibraryItemDisplay } from "./LibraryItemDisplay.tsx"
import { LibrariesSkeleton, NoLibrariesFound } from "./LibraryPlaceholders.tsx"

export interface Library {
  readonly id: string
  readonly name: string
}

/**
 * Generic so that the caller gets back its own record type, with whatever fields it has beyond id
 * and name.
 */
export interface LibraryPickerProps<Chosen extends Library> {
  /** Null while they are on their way. */
  readonly libraries: readonly Chosen[] | null
  /** "browse": choosing a library leads into it. */
  readonly mode?: "select" | "browse" | undefined
  readonly hasAutoFocus?: boolean | undefined
  /** Beside the search. */
  readonly action?: ReactNode
  readonly onSelectLibrary: (library: Chosen) => void
}

/** The document libraries that a message can use. It fills the panel around it. */
export function LibraryPicker<Chosen extends Library>({
  libraries,
  mode,
  hasAutoFocus,
  action,
  onSelectLibrary
}: LibraryPickerProps<Chosen>) {
  const t = useTranslations("Chat.chat_input")
  const [search, setSearch] = useState("")
  // Null passes through and stands for loading, whereas an empty array is truthy and stands for a
  // finished search without results. Testing the length instead would show skeletons for a search
  // that matches nothing.
  const found = libraries && fuzzySearch(libraries, "name", search)
  // Filtering is turned off in the command list because `found` is already narrowed by name. The
  // rows carry ids as their values, which aren't the text that a user types.
  return (
    <SivoCommand label={t("settings_menu.libraries")} shouldFilter={false}>
      <SivoCommandInput
        placeholder={t("list.search.placeholder")}
        value={search}
        autoFocus={hasAutoFocus}
        onValueChange={setSearch}
      >
        {action}
      </SivoCommandInput>
      <SivoCommandList>
        <ChatInputPanelList>
          {found ? (
            <ListPages items={found} getKey={({ id }) => id}>
              {(library) => (
                <SivoCommandItem
                  value={library.id}
                  onSelect={() => onSelectLibrary(library)}
                  className="p-0"
                >
                  <LibraryItemDisplay label={library.name} mode={mode} />
                </SivoCommandItem>
              )}
            </ListPages>
          ) : (
            <LibrariesSkeleton />
          )}
          {found && (
            <SivoCommandEmpty className="p-0">
              <NoLibrariesFound />
            </SivoCommandEmpty>
          )}
        </ChatInputPanelList>
      </SivoCommandList>
    </SivoCommand>
  )
}
