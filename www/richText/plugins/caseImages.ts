/*
 * Lets the user place one of the case's photos in the text and later change its photo, alternative
 * text and width. The settings bring three lists that belong together by index: thumbnails,
 * full-size addresses and descriptions. The picture's `src` is set to the full-size address, from
 * which `init` finds the thumbnail to show.
 */
import { pluginNames, type CaseImageSettings } from '../config.ts'
import { create, group, labelled, selectOf } from '../dialog.ts'
import { icons } from '../icons.ts'
import { markAsWidget, showPictureFrom } from '../markup.ts'
import type { Plugin } from '../plugin.ts'

const name = pluginNames.CASE_IMAGE_WIDGET
const className = 'qv-case-image'
const widths = ['25%', '50%', '75%', '100%']

const tables = {
  en: {
    buttonCaseImage: 'Case photos',
    title: 'Image properties',
    alt: 'Alternative text',
    photo: 'Photo',
    width: 'Width',
    none: 'This case has no photos yet. Add them on its photo page.',
  },
  de: {
    buttonCaseImage: 'Auftragsbilder',
    title: 'Bildeigenschaften',
    alt: 'Alternativer Text',
    photo: 'Foto',
    width: 'Breite',
    none: 'Dieser Fall hat noch keine Fotos. Fügen Sie sie auf seiner Fotoseite hinzu.',
  },
}

export const caseImages: Plugin = (editor) => {
  const texts = editor.texts(tables)
  const { thumbnails = [], fullsize = [], description = [] } = editor.settings<CaseImageSettings>()

  function init(picture: HTMLElement): void {
    // An address that isn't in the list gives index -1 and so no thumbnail, and the picture is
    // left alone.
    const thumbnail = thumbnails[fullsize.indexOf(picture.getAttribute('src') ?? '')]
    if (thumbnail) showPictureFrom(picture, thumbnail)
  }

  async function edit(element?: HTMLElement): Promise<void> {
    const title = element ? texts.title : texts.buttonCaseImage
    if (fullsize.length === 0) return void (await editor.ask({ title, fields: [create('p', {}, texts.none)] }))

    // A new picture, or one whose address is no longer offered, starts with the first photo.
    let chosen = Math.max(0, fullsize.indexOf(element?.dataset.widgetSource ?? ''))
    const alt = create('input', { value: element?.getAttribute('alt') ?? description[chosen] ?? '' })
    const width = selectOf(
      widths.map((share) => [share]),
      widths.find((share) => share === element?.style.width) ?? '50%',
    )
    const photos = thumbnails.map((src, index) => {
      function onchange(): void {
        // The text follows the photo only while it still equals the description of the photo
        // chosen before. With descriptions "Front" and "Back", "Front" turns into "Back", but "My
        // car" stays. `chosen` must therefore change after this comparison.
        if (alt.value === (description[chosen] ?? '')) alt.value = description[index] ?? ''
        chosen = index
      }
      const radio = create('input', { type: 'radio', name: 'photo', checked: index === chosen, onchange })
      return create(
        'label',
        {},
        radio,
        create('img', { loading: 'lazy', src, alt: description[index] || `${index + 1}` }),
      )
    })
    const gallery = create('div', { className: 'rich-text-dialog__photos' }, ...photos)
    const fields = [group(texts.photo, gallery), labelled(texts.alt, alt), labelled(texts.width, width)]
    if (!(await editor.ask({ title, fields }))) return

    const picture = element ?? markAsWidget(create('img', { className }), name)
    // `init` looks the thumbnail up by `src`, so the full-size address has to be set first.
    editor.change(() => {
      picture.setAttribute('src', fullsize[chosen]!)
      init(picture)
      picture.setAttribute('alt', alt.value)
      picture.style.width = width.value
    })
    if (!element) editor.insert([picture])
  }

  editor.addButton({ name, label: texts.buttonCaseImage, icon: icons.image, group: 'insert', command: name })
  editor.addWidget({ name, selector: `img.${className}`, init, edit })
}
