export interface Notes {
  /** Shows the markers at all times and without a switch. */
  showalways?: boolean
  /** The switch's position: right, left, top or bottom. */
  powerlocal?: 'kzinfo_setR' | 'kzinfo_setL' | 'kzinfo_setT' | 'kzinfo_setB'
  /** The notes and the ids of their elements. */
  data?: readonly { id: string; infoconten: string }[]
}

interface Seen { left: number; top: number; width: number; height: number }

/** The position of an element's note within the window, and the maximum height of its text. */
export function notePlace({ left, top, width, height }: Seen): { style: Partial<CSSStyleDeclaration>; maxHeight: number } {
  const px = (length: number) => `${length}px`
  if (width < 760) return { style: { width: '70%', top: '10%', left: '15%' }, maxHeight: 0.85 * height - 70 }
  const across = left < width / 4 ? 'left' : left <= (3 * width) / 4 ? 'centre' : 'right'
  const down = top < height / 4 ? 'top' : top <= (3 * height) / 4 ? 'middle' : 'bottom'
  const beside = { left: { left: px(left + 30) }, centre: { left: px(width / 4) }, right: { right: px(width - left + (down === 'middle' ? 10 : 0)) } }[across]
  const level = {
    top: { top: px(top + 10) },
    middle: { top: px(height / 4) },
    bottom: { bottom: px(height - top + (across === 'centre' ? 10 : -10)) },
  }[down]
  const maxHeight = { top: height - top - (across === 'centre' ? 40 : 120), middle: 0.75 * height - 110, bottom: top - 110 }[down]
  return { style: { width: '50%', ...beside, ...level }, maxHeight }
}

const made = (tag: string, className: string, textContent = '') => Object.assign(document.createElement(tag), { className, textContent })

export const getUrlParam = (name: string): string | null => new URLSearchParams(location.search).get(name)
export const isNull = (value: unknown): boolean => value == null || value === '' || Number.isNaN(value)

/** Shows an element's note until the user closes it. */
export function show_kzinfo(domid: string, dominfo: string): void {
  const element = document.getElementById(domid)!
  const { border } = element.style
  element.style.border = '4px solid #600'
  const { left, top } = element.getBoundingClientRect()
  const { style, maxHeight } = notePlace({ left, top, width: innerWidth, height: innerHeight })

  const ground = made('div', 'kzinfoboxbg')
  const box = Object.assign(made('div', 'Poppanel-in kzradius_s kzinfobox'), { id: 'kz_infopop' })
  Object.assign(box.style, { position: 'fixed', zIndex: '3001', ...style })
  ground.style.cssText = 'position: fixed; inset: 0; z-index: 3000; background: rgb(0 0 0 / 40%)'
  const text = made('div', 'kzinfocontent', dominfo)
  text.style.cssText = `max-height: ${maxHeight}px; overflow: auto`
  const close = Object.assign(made('button', 'kz_infopopbtn', '×'), { type: 'button' })
  box.append(made('h3', '', '注释说明'), text, close)
  for (const way of [ground, close]) {
    way.addEventListener('click', () => {
      element.style.border = border
      document.querySelectorAll('.kzinfoboxbg, .kzinfobox').forEach((one) => one.remove())
    })
  }
  document.body.append(ground, box)
}

/** Marks the elements that have notes. "kzinfo=on" in the page's address shows the marks, other values hide them. */
export function kztool_info({ showalways = false, powerlocal = 'kzinfo_setR', data = [] }: Notes = {}): void {
  const wanted = getUrlParam('kzinfo')
  if (wanted && wanted !== 'on') return
  const always = showalways || wanted === 'on'
  const marks = data.flatMap(({ id, infoconten }) => {
    const mark = Object.assign(made('span', 'kzsupbox'), { title: infoconten, hidden: !always })
    mark.append(made('sup', 'kzinfo_icon', 'i'))
    mark.addEventListener('click', () => show_kzinfo(id, infoconten))
    const element = document.getElementById(id)
    if (!element) return []
    // The element has other content before its text already.
    if (getComputedStyle(element, '::before').content !== 'none') mark.style.cssText = 'position: absolute; top: 0; left: 0'
    element.prepend(mark)
    return [mark]
  })
  const power = Object.assign(made('div', `kzinfo_power ${powerlocal}`, '注'), { hidden: always })
  power.addEventListener('click', () => {
    const isOn = power.classList.toggle('act')
    for (const mark of marks) mark.hidden = !isOn
  })
  document.body.append(power)
}
