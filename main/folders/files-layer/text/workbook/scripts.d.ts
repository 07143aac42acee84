/** A file with all it imports as the text of one classic script. */
declare module "*.ts?script" {
  const text: string
  export default text
}
