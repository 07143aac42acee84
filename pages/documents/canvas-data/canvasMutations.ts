/*
 * Hooks that change documents and their shares at the service and keep the query cache in step. A
 * document change first cancels reads of the chat's list, then sends its request through inOrder,
 * stores the answer, and at the end lets readCanvasesAgain decide whether to read the list again.
 * An update is also shown before it is sent and taken back if refused. Shares leave the list alone
 * and write only the share state.
 */
import { useMutation } from "@tanstack/react-query"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type {
  CanvasShare,
  CanvasShareTarget,
  CanvasUpdate,
  NewCanvas,
  UpdatedCanvas
} from "#shared/service/canva.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../service/query/index.ts"
import {
  cancelCanvasReads,
  readCanvasesAgain,
  storeCreatedCanva,
  storeUpdatedCanva,
  takeBackCanvaUpdate,
  updateCachedCanva
} from "./cachedCanvases.ts"
import { inOrder } from "./inOrder.ts"

/** What a caller adds; it runs after what each change does by itself. */
export interface CanvaMutationOptions<Input, Answer> {
  readonly onMutate?: (input: Input) => unknown
  readonly onSuccess?: (answer: Answer, input: Input) => unknown
  readonly onError?: (error: Error, input: Input) => unknown
  readonly onSettled?: () => unknown
}

const { canva } = procedureUtils

/** Keeps somebody's corrections of one of the assistant's versions as a version of their own. */
export const useCreateCanva = ({
  onMutate,
  onSuccess,
  onError,
  onSettled
}: CanvaMutationOptions<NewCanvas, CanvasRecord> = {}) =>
  useMutation(
    {
      mutationKey: canva.create.mutationKey(),
      mutationFn: (canvas: NewCanvas) =>
        inOrder(canvas.parentId, () => apiWithoutReact.canva.create.mutate(canvas)),
      // The request waits for this. A caller's onMutate may start a new read, which is no longer
      // cancelled here; onSettled finds it running and asks again.
      async onMutate(canvas) {
        await cancelCanvasReads(canvas.chatId)
        await onMutate?.(canvas)
      },
      onSuccess(created, canvas) {
        storeCreatedCanva(created)
        return onSuccess?.(created, canvas)
      },
      onError: (error, canvas) => onError?.(error, canvas),
      onSettled(_answer, _error, { chatId }) {
        readCanvasesAgain(chatId)
        return onSettled?.()
      }
    },
    queryClient
  )

/** Changes a version that somebody has made. It shows at once. */
export const useUpdateCanva = ({
  onMutate,
  onSuccess,
  onError,
  onSettled
}: CanvaMutationOptions<CanvasUpdate, UpdatedCanvas> = {}) =>
  useMutation(
    {
      mutationKey: canva.update.mutationKey(),
      mutationFn: (update: CanvasUpdate) =>
        inOrder(update.id, () => apiWithoutReact.canva.update.mutate(update)),
      // The cache finds a change again by the identity of `update`, so the same object has to
      // reach all the callbacks, never a copy.
      async onMutate(update) {
        await updateCachedCanva(update)
        await onMutate?.(update)
      },
      onSuccess(answer, update) {
        storeUpdatedCanva(update, answer)
        // With an empty answer the cache takes what was sent as saved, and the caller's onSuccess
        // is not called.
        return answer && onSuccess?.(answer, update)
      },
      onError(error, update) {
        takeBackCanvaUpdate(update)
        return onError?.(error, update)
      },
      onSettled(_answer, _error, { chatId }) {
        readCanvasesAgain(chatId)
        return onSettled?.()
      }
    },
    queryClient
  )

/** Shares the version as it is now, or brings what is shared up to date. */
export const useShareCanva = (
  params: CanvasShareTarget,
  options: CanvaMutationOptions<void, { readonly id: string }> = {}
) =>
  useShareChange(
    params,
    () => apiWithoutReact.canva.share.mutate(params),
    ({ id }) => createShareState(id),
    options
  )

/**
 * Null says that the document is not shared. Undefined would not do, as the query cache ignores it
 * as data.
 */
export const useUnshareCanva = (
  params: CanvasShareTarget,
  options: CanvaMutationOptions<void, void> = {}
) =>
  useShareChange(
    params,
    () => apiWithoutReact.canva.unshare.mutate(params),
    () => null,
    options
  )

function useShareChange<Answer>(
  params: CanvasShareTarget,
  change: () => Promise<Answer>,
  toShare: (answer: Answer) => CanvasShare | null,
  { onMutate, onSuccess, onError, onSettled }: CanvaMutationOptions<void, Answer>
) {
  return useMutation(
    {
      // The name holds no version, so sharing and unsharing any versions of one document share a
      // queue, apart from that of its saves.
      mutationFn: () => inOrder(`share of ${params.canvasId}`, change),
      onMutate: () => onMutate?.(),
      onSuccess(answer) {
        // Has to come before refreshShares: setting data makes a query fresh again and would undo
        // the mark on this one.
        queryClient.setQueryData(canva.getSharedByCanvasId.queryKey(params), toShare(answer))
        refreshShares()
        return onSuccess?.(answer)
      },
      // Nothing was shown ahead, so there is nothing to take back.
      onError(error) {
        refreshShares()
        return onError?.(error)
      },
      onSettled: () => onSettled?.()
    },
    queryClient
  )
}

/** A document has one address, so its other versions have to ask again, too. */
const refreshShares = (): void =>
  void queryClient.invalidateQueries(canva.getSharedByCanvasId.pathFilter())

/**
 * The time is that of the page's own clock and stands until the share is read again.
 */
const createShareState = (id: string): CanvasShare => ({
  id,
  updatedAt: new Date(),
  isOutdated: false
})
