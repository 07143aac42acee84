/*
 * Sends updates and deletions of emojis to the service and carries what it accepted over into the
 * cached lists, which are not fetched again for it. After that the emoji catalog is invalidated,
 * so that texts draw the current emojis. Toasts tell the user how it went, and callers get a plain
 * result instead of a rejection.
 */
import { useMutation } from "@tanstack/react-query"
import type { CustomEmojiChange, CustomEmojiItem } from "#shared/service/customEmoji.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getCustomEmojiCatalogQueryKey,
  useCustomEmojiCatalog
} from "../../../parts/markdown/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { editEmojiLists, findNames, removeEmojis, updateEmoji } from "./emojiList.ts"

export interface EmojiChanges {
  readonly isUpdating: boolean
  readonly isDeleting: boolean
  /** Gives false when the service did not take it. */
  readonly update: (change: CustomEmojiChange) => Promise<boolean>
  /** With their other names. Gives those that are gone. */
  readonly remove: (shortcodes: readonly string[]) => Promise<ReadonlySet<string>>
}

/** What is done to the emojis of a workspace. The lists and all texts show it. */
export function useEmojiChanges(): EmojiChanges {
  const t = useTranslations("CustomEmojis")
  const { workspaceId } = useCustomEmojiCatalog()
  const refreshTexts = (): void =>
    void queryClient.invalidateQueries({ queryKey: getCustomEmojiCatalogQueryKey(workspaceId) })

  const updates = useMutation(
    procedureUtils.customEmoji.update.mutationOptions({
      onSuccess(updated: CustomEmojiItem) {
        toast.success(t("toast_updated", { shortcode: updated.shortcode }))
        // Each cached list is edited by its own filter, since an unpinned emoji leaves the pinned
        // lists but stays in the full ones.
        editEmojiLists((list, filter) => updateEmoji(list, filter, updated))
        refreshTexts()
      },
      onError: () => void toast.error(t("toast_failed"))
    }),
    queryClient
  )
  const deletions = useMutation(procedureUtils.customEmoji.delete.mutationOptions(), queryClient)
  return {
    isUpdating: updates.isPending,
    isDeleting: deletions.isPending,
    // Turns a failure into false, so a caller may ignore the promise without leaving a rejection
    // unhandled. The toast has come from onError by then.
    update: (change) =>
      updates.mutateAsync(change).then(
        () => true,
        () => false
      ),
    async remove(shortcodes) {
      const gone = new Set<string>()
      // One after the other, because a deletion can settle later entries: for on-it and then done,
      // the first request covers both.
      for (const shortcode of shortcodes) {
        // It went with the emoji that it was another name of.
        if (gone.has(shortcode)) continue
        try {
          await deletions.mutateAsync({ shortcode })
          // The other names are read from the cached lists, so this has to come before those are
          // edited below.
          for (const name of findNames(shortcode)) gone.add(name)
        } catch {
          toast.error(t("toast_delete_failed", { shortcode }))
          // The first failure ends the run. What was deleted before it is still announced, taken
          // off the lists and returned.
          break
        }
      }
      // Counts only what was asked for, while gone may also hold other names that went along:
      // deleting on-it alone is announced as one emoji.
      const deleted = shortcodes.filter((shortcode) => gone.has(shortcode))
      const [first] = deleted
      if (first !== undefined) {
        toast.success(
          deleted.length === 1
            ? t("toast_deleted", { shortcode: first })
            : t("toast_deleted_many", { count: deleted.length })
        )
      }
      editEmojiLists((list) => removeEmojis(list, gone))
      refreshTexts()
      return gone
    }
  }
}
