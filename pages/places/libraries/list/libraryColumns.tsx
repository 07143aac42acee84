/*
 * Defines the columns of the library table and the cells that fill them. The columns come from a
 * plain function that gets its translations as an argument; cells that need hooks are components
 * of their own, because that function may run inside a memo, where hooks are not allowed. The rule
 * that names the owner is exported as a hook, so other views can say it in the same words.
 */
import type { Library } from "#shared/service/library.ts"
import {
  flexible,
  SivoNumberCell,
  type SivoTableColumn
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { getLibraryPath } from "../libraryPaths.ts"
import { getLibraryAccess } from "./libraryAccess.ts"
import { ListDate } from "./ListDate.tsx"

/**
 * Each call makes new column objects, so a caller should keep the result for as long as `t` stays
 * the same.
 */
export const createLibraryColumns = (
  t: ReturnType<typeof useTranslations<"Libraries">>
): readonly SivoTableColumn<Library>[] => [
  {
    id: "name",
    header: t("libraryList.name"),
    enableSorting: false,
    meta: { sizing: flexible(4, { minWidth: 160 }) },
    cell: ({ row }) => <NameCell library={row.original} />
  },
  {
    id: "documents",
    header: t("libraryList.documents"),
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 104 }, thClassName: "text-end" },
    cell: ({ row }) => <CountCell count={row.original.documents_count} />
  },
  {
    id: "owner",
    header: t("libraryList.owner"),
    enableSorting: false,
    meta: { sizing: flexible(2, { minWidth: 104 }) },
    cell: ({ row }) => <OwnerCell library={row.original} />
  },
  {
    id: "access",
    header: t("libraryList.access_title"),
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 120 } },
    // The text key is built from the access, so "workspace", "shared" and "private" each need a
    // text under `libraryList.access`.
    cell: ({ row }) => <span>{t(`libraryList.access.${getLibraryAccess(row.original)}`)}</span>
  },
  {
    id: "updated",
    header: t("libraryList.updated"),
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 128 } },
    cell: ({ row }) => <ListDate date={row.original.updated_at} />
  }
]

interface CellProps {
  readonly library: Library
}

/**
 * The name is a real link, so it can be reached by keyboard and opened in a new tab. The title
 * holds the full text where the line is cut off, and `dir="auto"` lets the text itself decide its
 * direction.
 */
const NameCell = ({ library: { id, name, description } }: CellProps) => (
  <div className="min-w-0">
    <AppLink
      dir="auto"
      title={name}
      href={getLibraryPath(id)}
      className="block truncate font-medium text-default no-underline"
    >
      {name}
    </AppLink>
    {description && (
      <span dir="auto" title={description} className="block truncate text-muted">
        {description}
      </span>
    )}
  </div>
)

function CountCell({ count }: { readonly count: number }) {
  const format = useFormatter()
  return <SivoNumberCell>{format.number(count)}</SivoNumberCell>
}

function OwnerCell({ library }: CellProps) {
  const owner = useLibraryOwner()(library)
  return (
    <span dir="auto" title={owner} className="block truncate">
      {owner}
    </span>
  )
}

type Owned = Pick<Library, "owner_type" | "owner_id" | "owner">

/** Says whose a library is. */
export function useLibraryOwner(): (library: Owned) => string {
  const t = useTranslations("Libraries")
  const { user } = useAuthenticatedSession().session
  return ({ owner_type, owner_id, owner }) => {
    // Asked first, so a library of the workspace is called that whatever its owner id is. After
    // that the user's own id gives "you", and an owner with an empty name is shown by email.
    if (owner_type === "Workspace") return t("libraryList.workspaceOwner")
    if (owner_id === user.id) return t("libraryShare.you")
    return owner.name || owner.email
  }
}
