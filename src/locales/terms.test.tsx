import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { findTerm, isLocale, type Locale, langTerm, langTermExists, language } from './terms';

describe('langTerm', () => {
  it.each([
    ['en_US', 'patient', '{^term}', 'Patient'],
    ['en_US', 'fixed_price', '{^^term}: ', 'Fixed Price: '],
    ['en_US', 'did_you_know', '{^^^term}', 'DID YOU KNOW?'],
    ['en_US', 'provider_no_response_given', { format: '({_term})' }, '(not fulfilled)'],
    ['es_MX', 'optional_with_parens', '{^term}', '(Opcional)'],
    ['es_MX', 'he', '• {^term}', '• Él'],
    ['ru_RU', 'your_provider', '{^^term}:', 'Ваш врач:'],
  ] as const)('puts %s %s into the pattern %j', (locale, key, pattern, expected) => {
    expect(langTerm(locale, key, pattern)).toBe(expected);
  });

  it.each([
    ['more_items', { count: 0 }, '0 more'],
    ['hi_first_name', { first_name: 'mary élise McCoy' }, 'Hi Mary Élise McCoy,'],
    ['hi_first_name', { first_name: null }, 'Hi ,'],
    ['ending_in_last4', undefined, 'Ending in '],
    ['last_updated', { date: '{time} $&', time: 'noon' }, 'Last updated - {time} $& at noon'],
    ['invalid_date', { field: null }, 'Invalid date'],
    ['invalid_date', { field: 'start date' }, 'Invalid date specified for Start Date'],
    ['attachment_uploaded_info', { fileName: 'a', fullName: 'al', uploadedAt: '9' }, 'a - Uploaded by Al at 9'],
    ['attachment_uploaded_info', { fullName: 'al', uploadedAt: '9' }, 'Uploaded by Al at 9'],
    ['attachment_uploaded_info', { fileName: 'a', uploadedAt: '9' }, '9'],
    ['attachment_uploaded_info', { fullName: 'al' }, 'Uploaded by\nAl'],
    ['attachment_uploaded_info', { fullName: null }, ''],
    [
      'advocate_patient_added_alert_message',
      { first_name: 'Al', last_name: 'Ng', mobile: true },
      'Successfully added patient Al Ng!',
    ],
  ])('fills %s from %j', (key, params, expected) => {
    expect(language.getTerm('en_US', key, params)).toBe(expected);
  });

  it('shows a view in place of its placeholder', () => {
    const phoneNumber = () => <Text accessibilityRole="link">555-0100</Text>;
    render(<Text>{langTerm('en_US', 'need_help_phone_number', { phoneNumber })}</Text>);

    expect(screen.getByText('Need Help? 555-0100')).toBeTruthy();
    expect(screen.getByRole('link', { name: '555-0100' })).toBeTruthy();
  });

  it('takes the first known key of a list, and makes an unknown key readable', () => {
    expect(language.getTerm('es_MX', ['save_tooltip', 'save', 'cancel'])).toBe('Guardar');
    expect(language.getTerm('es_MX', ['no_such_tooltip', 'no_such_term'])).toBe('No such term');
    expect(language.getTerm('es_MX', [])).toBe('');
  });

  it('speaks English for a locale that has no table', () => {
    expect(langTerm('fr_FR' as Locale, 'save')).toBe('Save');
  });
});

describe('names from outside', () => {
  it('finds a term by a key built at run time', () => {
    expect(findTerm('ru_RU', 'error_visit_not_found')).toBe('Приём не найден');
    expect(findTerm('ru_RU', 'error_never_heard_of')).toBeUndefined();
  });

  it('does not take what every object inherits for a term or a locale', () => {
    expect(langTermExists('en_US', 'constructor')).toBe(false);
    expect(['ru_RU', 'ru', 'constructor', null].filter(isLocale)).toEqual(['ru_RU']);
  });
});
