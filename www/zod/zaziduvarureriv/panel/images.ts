import { markup } from '../../global/markup.ts'

/** The places of the image management; the layout binds a presenter to each. */
export const images = markup`
  <div id="imgMainPanel">
    <div id="imgGroupSelectionbar" hidden></div>
    <div id="imgSidebar"><div id="imgGallerybar"></div><div id="imgGallery"></div></div>
    <div id="imgToolbar" hidden></div>
    <div id="imgImage"></div>
    <section id="imgToolboxWindow" aria-labelledby="imgToolboxTitle" hidden>
      <div id="imgToolboxTitleDiv"><h3 id="imgToolboxTitle"></h3></div>
      <div id="imgToolbox"></div>
    </section>
    <div id="imgWaiting" hidden><div id="imgThrobber" class="zidAdThrobber"></div><div id="imgThrobberInfo" role="status"></div></div>
    <a id="imgDownload" download="image.jpg" target="_blank" hidden></a>
  </div>`
