import { queryOptions } from "@tanstack/react-query"
import { getCanvasShareFileUrl } from "#shared/records/canvas/canvasFilePaths.ts"
import {
  fetchPresentationCanvasFolder,
  shouldRetryCanvasFileRead,
  type OnRead
} from "../../documents/canvas-records/index.ts"

/** The options of the query that fetches a shared deck. */
export const sharedPresentationFileRead = (shareId: string, canvasId: string, onRead?: OnRead) =>
  queryOptions({
    queryKey: ["canvas-share-file", shareId, canvasId],
    queryFn: ({ signal }) =>
      fetchPresentationCanvasFolder(getCanvasShareFileUrl(shareId), signal, onRead),
    staleTime: Infinity,
    refetchOnWindowFocus: false,
    // It holds the whole deck: only while somebody looks at it.
    gcTime: 0,
    retry: shouldRetryCanvasFileRead
  })
