/*
 * Lists the slides of a party's page, each with its title and the component that fills it.
 */
import type { Component } from 'vue'
import BodyShopsSlide from '../bodyShops/BodyShopsSlide.vue'
import ContactsSlide from '../contacts/ContactsSlide.vue'
import ParticipantSlide from './ParticipantSlide.vue'

interface Slide {
  name: string
  /** The value of `slide` in the page's address. */
  parameter: string
  title: string
  content: Component
}

/**
 * `useEntryPage` names contacts and body-shops as the slide to go back to, so these parameters
 * have to change together with it.
 */
export const slides: Slide[] = [
  { name: 'participant', parameter: '', title: 'case.participants.slides.participant', content: ParticipantSlide },
  { name: 'contacts', parameter: 'contacts', title: 'case.participants.slides.contacts', content: ContactsSlide },
  { name: 'bodyShops', parameter: 'body-shops', title: 'case.participants.slides.bodyShops', content: BodyShopsSlide },
]
