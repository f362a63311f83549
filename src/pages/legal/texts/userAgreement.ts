/*
 * Supplies the user service agreement as one constant tree of headings, paragraphs and lists, with
 * text keys at its leaves in place of the wording itself. Nothing here runs beyond building that
 * object: the import is type-only, so it vanishes on compilation and serves just to check the
 * shape. The reading order of the agreement is carried by the order of the arrays, since no entry
 * has an index or id of its own.
 */
import type { LegalText } from './legalText'

/**
 * Unlike the other two documents, this one sets no `dates`, and no part of it depends on the
 * platform. A `sub` does not nest its content: it is a marker in the flat body, and what follows
 * belongs to it until the next `sub`. In section 3, the service content `sub` is followed by one
 * paragraph and a list of five, and then the prohibited use `sub` begins, with item numbers
 * starting again at 1. Similar keys are not interchangeable: `text_3_the_platform_has_the_right`
 * serves section 1, while the same name ending in `_2` serves section 2, so dropping the suffix
 * would point to the other section's clause.
 */
export const userAgreement: LegalText = {
  title: 'legal.agreement.qova_user_service_agreement',
  sections: [
    {
      heading: 'legal.agreement.text_1_effectiveness_and_application_of_the',
      body: [
        'legal.agreement.text_1_this_agreement_is_jointly_concluded',
        'legal.agreement.text_2_this_agreement_applies_to_all',
        'legal.agreement.text_3_the_platform_has_the_right',
        'legal.agreement.text_4_this_agreement_is_the_core',
      ],
    },
    {
      heading: 'legal.agreement.text_2_account_registration_and_management',
      body: [
        'legal.agreement.text_1_you_need_to_complete_the',
        'legal.agreement.text_2_you_are_fully_responsible_for',
        'legal.agreement.text_3_the_platform_has_the_right_2',
        'legal.agreement.text_4_if_the_account_has_not',
        'legal.agreement.text_5_you_can_apply_to_cancel',
      ],
    },
    {
      heading: 'legal.agreement.text_3_software_licensing_and_service_usage',
      body: [
        { sub: 'legal.agreement.text_1_software_license' },
        'legal.agreement.text_1_you_can_download_the_qova',
        'legal.agreement.text_2_without_written_authorization_from_the',
        {
          list: [
            'legal.agreement.text_1_delete_the_copyright_information_and',
            'legal.agreement.text_2_reverse_engineer_reverse_assemble_reverse',
            'legal.agreement.text_3_use_plug_ins_plug_ins',
            'legal.agreement.text_4_copy_modify_and_disseminate_software',
            'legal.agreement.text_5_other_behaviors_that_infringe_the',
          ],
        },
        'legal.agreement.text_3_the_software_may_contain_third',
        { sub: 'legal.agreement.text_2_service_content' },
        'legal.agreement.text_1_the_platform_provides_you_with',
        {
          list: [
            'legal.agreement.text_1_ai_music_video_creation_service',
            'legal.agreement.text_2_music_video_listening_and_dissemination',
            'legal.agreement.text_3_community_communication_services_posting_comments',
            'legal.agreement.text_4_membership_and_paid_services_provide',
            'legal.agreement.text_5_future_expansion_services_including_but',
          ],
        },
        { sub: 'legal.agreement.text_3_use_prohibited' },
        'legal.agreement.text_1_you_promise_not_to_engage',
        {
          list: [
            'legal.agreement.text_1_violate_laws_and_regulations_publish',
            'legal.agreement.text_2_infringe_other_people_s_intellectual',
            'legal.agreement.text_3_use_platform_services_to_conduct',
            'legal.agreement.text_4_use_unauthorized_third_party_tools',
            'legal.agreement.text_5_other_behaviors_that_damage_the',
          ],
        },
        'legal.agreement.text_2_the_platform_has_the_right',
        { sub: 'legal.agreement.text_4_ai_deep_synthesis_content_identification' },
        'legal.agreement.text_1_if_the_music_video_and',
        {
          list: [
            'legal.agreement.text_1_audio_content_add_voice_prompts',
            'legal.agreement.text_2_video_content_add_significant_logos',
            'legal.agreement.text_3_text_creation_instructions_add_text',
          ],
        },
        'legal.agreement.text_2_you_shall_not_maliciously_delete',
      ],
    },
    {
      heading: 'legal.agreement.text_4_intellectual_property_terms',
      body: [
        'legal.agreement.text_1_the_platform_owns_all_intellectual',
        'legal.agreement.text_2_for_music_video_works_you',
        {
          list: [
            'legal.agreement.text_1_the_intellectual_property_rights_of',
            'legal.agreement.text_2_regardless_of_the_ownership_of',
            'legal.agreement.text_3_the_granted_right_of_use',
            'legal.agreement.text_4_if_your_creative_materials_contain',
            'legal.agreement.text_5_the_recommendation_and_dissemination_services',
          ],
        },
        'legal.agreement.text_3_the_intellectual_property_rights_of',
        'legal.agreement.text_4_you_agree_that_the_platform',
      ],
    },
    {
      heading: 'legal.agreement.text_5_advertising_and_promotion_terms',
      body: [
        'legal.agreement.text_1_you_agree_that_in_the',
        'legal.agreement.text_2_the_platform_provides_you_with',
        'legal.agreement.text_3_you_are_not_allowed_to',
      ],
    },
    {
      heading: 'legal.agreement.text_6_change_suspension_and_termination_of',
      body: [
        'legal.agreement.text_1_the_platform_has_the_right',
        'legal.agreement.text_2_if_the_platform_plans_to',
        'legal.agreement.text_3_if_you_violate_the_provisions',
      ],
    },
    {
      heading: 'legal.agreement.text_7_disclaimer',
      body: [
        'legal.agreement.text_1_the_ai_creation_tools_provided',
        'legal.agreement.text_2_the_platform_strives_to_ensure',
        'legal.agreement.text_3_the_content_posted_by_users',
        'legal.agreement.text_4_if_the_platform_takes_measures',
      ],
    },
    {
      heading: 'legal.agreement.text_8_liability_for_breach_of_contract',
      body: [
        'legal.agreement.text_1_if_you_violate_this_agreement',
        'legal.agreement.text_2_if_the_platform_violates_this',
      ],
    },
    {
      heading: 'legal.agreement.text_9_application_of_law_and_dispute',
      body: [
        'legal.agreement.text_1_this_agreement_shall_be_governed',
        'legal.agreement.text_2_disputes_between_you_and_the',
      ],
    },
    {
      heading: 'legal.agreement.text_10_others',
      body: [
        'legal.agreement.text_1_the_title_of_this_agreement',
        'legal.agreement.text_2_contact_information_of_the_platform',
      ],
    },
  ],
}
