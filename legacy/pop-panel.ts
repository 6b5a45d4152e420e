/** A panel that opens over a mask. With "any" a tap on the mask closes it. */
export class kzPopPanel {
  constructor(
    private readonly popid: string,
    private readonly ifshow: boolean,
    private readonly closetype: 'any' | 'closebtn',
  ) {}

  private get panel(): HTMLElement {
    return document.getElementById(this.popid)!
  }

  create(): void {
    if (this.ifshow) this.open()
    else this.close()
    if (!this.panel.classList.contains('kzradius_c')) return
    // A round panel's height equals its width.
    const round = () => (this.panel.style.height = `${this.panel.offsetWidth}px`)
    round()
    addEventListener('resize', round)
  }

  open(): void {
    const mask = Object.assign(document.createElement('div'), { className: 'kzmaskbox' })
    if (this.closetype === 'any') mask.addEventListener('click', () => this.close())
    this.panel.before(mask)
    this.panel.hidden = false
  }

  close(): void {
    this.panel.hidden = true
    document.querySelectorAll('.kzmaskbox').forEach((mask) => mask.remove())
  }
}
