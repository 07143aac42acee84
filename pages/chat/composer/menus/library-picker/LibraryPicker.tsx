/*
 * Shows a searchable panel of libraries and hands the chosen one to its caller. The typed text
 * lives here as state, and each render derives the found libraries from it, so the list cannot
 * fall out of step with the field. The picker keeps no selection: what a choice means is up to
 * onSelectLibrary.
 */
import { useState } from "react"
import { fuzzySearch } from "#shared/search/fuzzySearch.ts"
import {
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList
} from "../../../../design-system/index.ts"
import { useTranslations } from "../../../../i18n/index.ts"
import { ListPages } from "../list/ListPages.tsx"
import { ChatInputPanelContainer, ChatInputPanelList } from "./ChatInputPanel.tsx"
import { GoToLibrariesButton } from "./GoToLibrariesButton.tsx"
import { LibraryItemDisplay } from "./LibraryItemDisplay.tsx"
import { LibrariesSkeleton, NoLibrariesFound } from "./LibraryPlaceholders.tsx"

/**
 * The least the picker needs: the id serves as key and row value, the name is searched and shown.
 * Two libraries may share a name, but not an id.
 */
export interface Library {
  readonly id: string
  readonly name: string
}

export interface LibraryPickerProps<Chosen extends Library> {
  /** Null while they are on their way. */
  readonly libraries: readonly Chosen[] | null
  /** "browse": choosing a library leads into it. */
  readonly mode?: "select" | "browse" | undefined
  /**
   * Receives the very object from the list in the caller's own type, so fields beyond id and name
   * are still there.
   */
  readonly onSelectLibrary: (library: Chosen) => void
}

/** The document libraries that a message can use. It stands above the composer. */
export function LibraryPicker<Chosen extends Library>({
  libraries,
  mode,
  onSelectLibrary
}: LibraryPickerProps<Chosen>) {
  const t = useTranslations("Chat.chat_input")
  const [search, setSearch] = useState("")
  // Null passes through and shows the skeleton, while an empty array is truthy and leads to the
  // list with its empty message. The filtering is done here, which is why the command below has
  // shouldFilter={false}: a second filter would compare the text with the row values, and those
  // are ids.
  const found = libraries && fuzzySearch(libraries, "name", search)
  return (
    <ChatInputPanelContainer>
      <SivoCommand label={t("settings_menu.libraries")} shouldFilter={false}>
        <SivoCommandInput
          placeholder={t("list.search.placeholder")}
          value={search}
          onValueChange={setSearch}
        >
          <GoToLibrariesButton />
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
    </ChatInputPanelContainer>
  )
}
