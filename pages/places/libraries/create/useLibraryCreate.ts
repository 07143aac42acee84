/*
 * Wraps the mutation that creates a library so that the library lists are refreshed once it
 * settles, whether it succeeded or failed.
 */
import { useMutation, type UseMutationOptions } from "@tanstack/react-query"
import type { Library, NewLibrary } from "#shared/service/library.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { refreshLibraryLists } from "../reads.ts"

type Options = Pick<
  UseMutationOptions<Library, unknown, NewLibrary>,
  "onSuccess" | "onError" | "onSettled"
>

/** Makes a library. All lists of libraries then read again. */
export function useLibraryCreate({ onSettled, ...options }: Options = {}) {
  const { mutationFn, mutationKey } = procedureUtils.library.create.mutationOptions()
  return useMutation<Library, unknown, NewLibrary>(
    {
      mutationFn,
      mutationKey,
      ...options,
      // Stands after the spread options and calls the caller's handler itself, so neither replaces
      // the other. The refresh isn't awaited, but a promise from the caller's handler is.
      onSettled: (...outcome) => {
        void refreshLibraryLists()
        return onSettled?.(...outcome)
      }
    } as UseMutationOptions<Library, unknown, NewLibrary>,
    queryClient
  )
}
