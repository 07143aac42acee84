/*
 * Makes menu items for the composer out of the cached entries of the knowledge base. Each entry
 * goes through createMeetingInlineTagChunk, which tells meetings from other documents and yields
 * the path that serves as id and target. While the cache has no list, there are no items.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { SlashCommandItem } from "../../../talk/composer/index.ts"
import { createMeetingInlineTagChunk } from "./prompt/meetings.ts"

/** Notes of meetings that a task can name. The menu itself reads the list that they are in. */
export function useMeetingItems(): readonly SlashCommandItem[] {
  // Does not fetch on its own, but still follows the cache, so the items appear once the list has
  // been read elsewhere.
  const { data } = useQuery(
    procedureUtils.knowledgeBase.listReaderEntries.queryOptions(undefined, { enabled: false }),
    queryClient
  )
  return useMemo(
    () =>
      (data?.entries ?? []).flatMap(({ absolutePath, label, description }): SlashCommandItem[] => {
        const meeting = createMeetingInlineTagChunk({
          target: absolutePath,
          label,
          description: description ?? ""
        })
        if (!meeting) return []
        const { value: target } = meeting
        return [
          {
            type: "knowledge",
            id: target,
            name: label,
            searchText: label,
            ...(description && { description }),
            data: { target, label, name: label, isMeeting: true }
          }
        ]
      }),
    [data]
  )
}
