/*
 * Creates the functions that fetch one page of organizations or workspaces and turn it into the
 * menu's ListPage. Organizations come with a page size and a total from the service, but the
 * workspace search gives only a next cursor, so those numbers are worked out here.
 */
import { apiWithoutReact } from "../../query/index.ts"
import {
  toAccountMenuOrganizationFull,
  type AccountMenuOrganization,
  type AccountMenuWorkspace,
  type ListPage,
  type ListRequest
} from "./accountMenuRecords.ts"

const ACCOUNT_MENU_PAGE_SIZE = 20

export const createFetchOrganizations =
  () =>
  async ({ page = 1, search }: ListRequest): Promise<ListPage<AccountMenuOrganization>> => {
    const answer = await apiWithoutReact.organization.all.query({
      cursor: page,
      pageSize: ACCOUNT_MENU_PAGE_SIZE,
      ...(search && { query: search })
    })
    const { items, pageSize, total } = answer
    return {
      items: items.map(toAccountMenuOrganizationFull),
      page: answer.page,
      page_size: pageSize,
      total
    }
  }

export const createFetchWorkspaces =
  () =>
  async ({ page = 1, search }: ListRequest): Promise<ListPage<AccountMenuWorkspace>> => {
    const { items, nextCursor } = await apiWithoutReact.workspace.search.query({
      cursor: page,
      ...(search && { query: search })
    })
    // At least 1, so that an empty page still reports a positive size. For 5 rows on page 2 with a
    // cursor the total is 2 * 5 + 1 = 11, which is above 10 and lets a reader ask for page 3.
    const pageSize = Math.max(items.length, 1)
    return {
      items: items.map(({ id, name, icon, isDefault }) => ({
        uuid: id,
        name,
        icon,
        is_default: isDefault,
        description: null,
        members_count: null,
        groups_count: null
      })),
      page,
      page_size: pageSize,
      // The service tells only whether there is more: one more than what is known keeps the list open.
      total: nextCursor === undefined ? (page - 1) * pageSize + items.length : page * pageSize + 1,
      object: "list"
    }
  }
