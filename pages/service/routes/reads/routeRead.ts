import type {
  DataTag,
  InferDataFromTag,
  InfiniteData,
  QueryFunction,
  QueryKey
} from "@tanstack/react-query"
import { routeReadOptions } from "./routeReadOptions.ts"

type ReadOptions = typeof routeReadOptions

/** One call of the service as the query cache knows it, under the policy of all route reads. */
export interface RouteRead<Data> extends ReadOptions {
  readonly queryKey: DataTag<QueryKey, Data, Error>
  readonly queryFn: QueryFunction<Data>
}

/** The same for a list that comes page by page. */
export interface RouteListRead<Page> extends ReadOptions {
  readonly queryKey: DataTag<QueryKey, InfiniteData<Page>, Error>
  readonly queryFn: QueryFunction<Page, QueryKey, unknown>
  readonly initialPageParam: unknown
  readonly getNextPageParam: (page: Page) => unknown
}

interface ProcedureOptions<Key> {
  readonly queryKey: Key
  readonly queryFn?: unknown
}

/** Makes a read of a procedure's query options. */
export const routeRead = <Key extends QueryKey>(
  options: ProcedureOptions<Key>
): RouteRead<InferDataFromTag<unknown, Key>> =>
  ({ ...options, ...routeReadOptions }) as unknown as RouteRead<InferDataFromTag<unknown, Key>>

export const routeListRead = <Key extends QueryKey>(
  options: ProcedureOptions<Key>
): RouteListRead<PageOf<Key>> =>
  ({ ...options, ...routeReadOptions }) as unknown as RouteListRead<PageOf<Key>>

type PageOf<Key extends QueryKey> =
  InferDataFromTag<unknown, Key> extends InfiniteData<infer Page> ? Page : never
