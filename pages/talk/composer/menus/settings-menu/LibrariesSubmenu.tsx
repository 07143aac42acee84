import { GoToLibrariesButton } from "../library-picker/GoToLibrariesButton.tsx"
import { LibraryPicker } from "../library-picker/LibraryPicker.tsx"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"
import { useMention } from "./useMention.ts"

/** What is chosen comes into the text, and the answer draws on it. */
export function LibrariesSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  const mention = useMention()
  const read = source.reads.library
  const libraries = source.items.filter((item) => item.type === "library")
  // It says what is wrong, and offers another try.
  if (read.isError && libraries.length === 0) {
    return (
      <SearchedList items={libraries} read={read} hasAutoFocus={hasAutoFocus}>
        {() => null}
      </SearchedList>
    )
  }
  return (
    <LibraryPicker
      libraries={read.isLoading ? null : libraries}
      hasAutoFocus={hasAutoFocus}
      action={<GoToLibrariesButton />}
      onSelectLibrary={mention}
    />
  )
}
