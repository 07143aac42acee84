interface KivetNameProps {
  readonly name: string
  readonly owner: string
}

/** A bot, and whose it is. */
export const KivetName = ({ name, owner }: KivetNameProps) => (
  <>
    <bdi>{name}</bdi>
    <span className="font-normal text-muted">
      {" · "}
      <bdi>{owner}</bdi>
    </span>
  </>
)
