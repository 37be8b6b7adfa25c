/** What only touches the elements of the visual information. The style sheet keeps gallery and arrows in their places. */
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { find, findAll } from './visualInformationView/page.ts'
import { setTitle } from './visualInformationView/titles.ts'

/**
 * In pixels. The width and height go into each thumbnail, and width plus gap is the room that
 * `resizeGalleryContainer` reckons for one.
 */
const thumbnail = { width: 120, height: 70, gap: 10 }
/**
 * The scrolling height adds 20 pixels for the scroll bar.
 */
const galleryHeight = { plain: '80px', scrolling: '100px' }

const items = (): HTMLElement[] => findAll('#items > li')
/**
 * The ids are bare numbers, which a `#` selector does not accept, hence the attribute selector.
 */
const pictureOf = (index: number) => find<HTMLImageElement>(`#items img[id="${index}"]`)
const show = (selector: string, isShown: boolean): void => void find(selector)?.toggleAttribute('hidden', !isShown)

/**
 * If the element is missing, the style goes to a throwaway object, so callers need not check.
 */
function setStyle(selector: string, style: Partial<CSSStyleDeclaration>): void {
  Object.assign(find(selector)?.style ?? {}, style)
}

function markActive(button: HTMLElement | null, isActive: boolean): void {
  button?.classList.toggle('active', isActive)
  button?.setAttribute('aria-pressed', String(isActive))
}

/**
 * Makes a function that gives a control exactly one of the two classes and disables it together
 * with the second.
 */
const stateChanger = (enabledClass: string, otherClass: string) => (id: string, isEnabled: boolean) => {
  const control = find(`#${id}`)
  control?.classList.toggle(enabledClass, isEnabled)
  control?.classList.toggle(otherClass, !isEnabled)
  control?.toggleAttribute('disabled', !isEnabled)
}

export const visualInformationView = {
  setTitle,
  changeBtnState: stateChanger('visualInfoEnabled', 'visualInfoActive'),
  changeBtnStateForDataEntry: stateChanger('visualInfoEnabledDataEntry', 'visualInfoActiveDataEntry'),

  initButtonHide(): void {
    visualInformationView.showTool(null)
    setStyle('#btnClsGallery', { display: 'none' })
  },

  // A plain string becomes a text node, so characters such as `<` in a name are shown as they are.
  showSubject: (name: string): void => find('#visualSubject')?.replaceChildren(name),

  /** Stands where the photo would be. */
  showNotice(key: string | null, offersRetry = false): void {
    // A null key hides the notice and also empties its text. The retry button is hidden again
    // unless the call asks for it.
    show('#visualNotice', key !== null)
    find('#visualNotice > p')?.replaceChildren(key ? message(key) : '')
    show('#btnVisualInfoRetry', offersRetry)
  },

  /** The height in which a photo has room, with that of a scroll bar. */
  getDivHeight: (): number => find('#maincanvas')?.offsetHeight ?? 0,

  // At most one thumbnail is active. An index without a thumbnail leaves none active and scrolls
  // nowhere.
  setThumbnailActive(index: number): void {
    const active = pictureOf(index)?.closest('li')
    for (const item of items()) item.classList.toggle('active', item === active)
    active?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  },

  setThumbnailData(address: string, index: number): void {
    const item = createElement(markup`<li><button type="button" value="${index}">
      <img id="${index}" alt="imagetext" width="${thumbnail.width}" height="${thumbnail.height}" loading="lazy"></button></li>`)
    // The item must be in the page first, since the next two calls find the picture there by its
    // index.
    find('#items')?.append(item)
    visualInformationView.renewThumbnail(address, index)
    visualInformationView.setThumbnailActive(index)
  },

  renewThumbnail: (address: string, index: number): void => pictureOf(index)?.setAttribute('src', address),
  removeThumbnail: (index: number): void => pictureOf(index)?.closest('li')!.remove(),

  navigationButtons(): void {
    const all = items()
    const place = all.findIndex((item) => item.matches('.active'))
    // With three thumbnails and the first one active, only the next arrow shows. If none is
    // active, `place` is -1 and both arrows show; with a single thumbnail neither does.
    show('.prevImageBtn', all.length > 1 && place !== 0)
    show('.nextImageBtn', all.length > 1 && place !== all.length - 1)
  },

  /** `isGrowing` when a thumbnail is about to be added. */
  resizeGalleryContainer(isGrowing: boolean): void {
    // Four thumbnails with a fifth about to come need 5 * (120 + 10) = 650 pixels. If the stage is
    // narrower, the container gets that width and the gallery scrolls. If they fit, the fixed
    // width is removed.
    const needed = (items().length + Number(isGrowing)) * (thumbnail.width + thumbnail.gap)
    // A closed gallery has no width of its own.
    if (needed <= (find('#visualStage')?.clientWidth ?? 0)) {
      if (!isGrowing) find('#gallery')?.scrollTo({ left: 0 })
      setStyle('#gallery', { height: galleryHeight.plain })
      setStyle('#galleryContainer', { width: '' })
    } else if (isGrowing) {
      setStyle('#gallery', { height: galleryHeight.scrolling })
      setStyle('#galleryContainer', { width: `${needed}px` })
    }
  },

  /** Opens or shuts the gallery. */
  modifyGalleryProperties(closeDisplay: 'inline' | 'none', openDisplay: 'inline' | 'none'): void {
    // The gallery flips its own state, while the two buttons get what the caller passes, so the
    // arguments must match the state it is about to take.
    find('#gallery')?.toggleAttribute('hidden')
    setStyle('#btnClsGallery', { display: closeDisplay })
    setStyle('#btnOpnGallery', { display: openDisplay })
    // The button just used may be the one that is now hidden, so the focus moves to its
    // counterpart.
    find(closeDisplay === 'none' ? '#btnOpnGallery' : '#btnClsGallery')?.focus()
  },

  /** Marks the tool's button, says how it works, and shows the controls that it reads. */
  showTool(tool: { id: string; hint: string } | null): void {
    // Without a tool the id is undefined, which matches no button, so all of them are released.
    for (const button of findAll('.tool')) markActive(button, button.id === tool?.id)
    const isText = tool?.id === 'btntext'
    show('#btnbold', isText)
    show('#fontFamilyDiv', isText)
    show('#filltool', !isText)
    find('#visualHint')?.replaceChildren(tool ? message(tool.hint) : '')
  },

  removeTempCanvas: (): void => find('#tmp_canvas')?.remove(),

  offerSizes(pixels: readonly number[], chosen: number): void {
    // The last argument selects the option. If no size equals `chosen`, the browser selects the
    // first one.
    const options = pixels.map((size) => new Option(`${size}px`, String(size), false, size === chosen))
    find('#drpfontsize')?.replaceChildren(...options)
  },

  toggleOnChangeInFontWeight(isBold: boolean): void {
    markActive(find('#btnbold'), isBold)
    setStyle('#text_tool', { fontWeight: isBold ? 'bold' : '' })
  },

  fontFamilySelect(names: readonly string[]): void {
    const select = find('#drpFontFamily')
    if (select) setMarkup(select, markup`${names.map((name) => markup`<option value="${name}">${name}</option>`)}`)
  },

  onFontSelection(): string {
    const name = find<HTMLSelectElement>('#drpFontFamily')?.value ?? ''
    // The quotes from `JSON.stringify` keep a name with spaces or digits valid as one family: Open
    // Sans becomes `"Open Sans", sans-serif`.
    setStyle('#text_tool', { fontFamily: `${JSON.stringify(name)}, sans-serif` })
    return name
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.view.visualInformationView': typeof visualInformationView
  }
}
