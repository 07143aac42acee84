import { z } from "zod"
import type { Entries } from "../keepInMemory.ts"
import type { Account } from "../kept.ts"
import { KeptEntries } from "../KeptEntries.ts"

/** A collection as a page that begins anew finds it: it knows only what is on the disk. */
export const openAnew = <Entry>(
  name: string,
  { user, organization, workspace }: Account
): Entries<Entry> =>
  new KeptEntries<Entry>({ name, schema: z.custom<Entry>(), limit: null }, [
    user.id,
    organization.id,
    workspace.id
  ])
